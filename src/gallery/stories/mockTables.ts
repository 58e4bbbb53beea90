/** Tables of made-up people and cells. */

const readTable = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => line.split(';'))

/**
 * Five headers for the five cells of each row in SORT_ROWS. Rows and headers are matched by
 * position alone, so a column added to one must be added to the other.
 */
export const BASIC_HEADERS = ['Header 1', 'Header 2', 'Header 3', 'Header 4', 'Header 5']

/**
 * The line break after the opening backtick is trimmed off, or the first row would be a single
 * empty cell. The columns start in different orders: the first one falls from 1.5 to 1.1 and the
 * second one rises from 2.1 to 2.5. "Cell 4.2" occurs twice, which shows how a sort treats equal
 * cells.
 */
export const SORT_ROWS = readTable(`
Cell 1.5;Cell 2.1;Cell 3.3;Cell 4.1;Cell 5.5
Cell 1.4;Cell 2.2;Cell 3.2;Cell 4.2;Cell 5.2
Cell 1.3;Cell 2.3;Cell 3.1;Cell 4.5;Cell 5.1
Cell 1.2;Cell 2.4;Cell 3.4;Cell 4.4;Cell 5.4
Cell 1.1;Cell 2.5;Cell 3.5;Cell 4.2;Cell 5.3`)

export const USER_HEADERS = ['First Name', 'Last Name', 'Username', 'Email', 'Phone']

/**
 * The phone number is the same in all rows, so sorting by it has nothing to tell them apart.
 */
export const USER_ROWS = readTable(`
Maren;Oswick;moswick;moswick@mail.example;1234567890
Tobin;Haldane;thaldane;thaldane@mail.example;1234567890
Isolde;Farrant;ifarrant;ifarrant@mail.example;1234567890
Rafe;Underhill;runderhill;runderh@mail.example;1234567890
Senna;Kovic;skovic;skovic@mail.example;1234567890
Dario;Pellworth;dpellworth;dpell@mail.example;1234567890
Wilma;Strand;wstrand;wstrand@mail.example;1234567890
Jory;Benneck;jbenneck;jbenneck@mail.example;1234567890
Liv;Ansgar;lansgar;lansgar@mail.example;1234567890`)

export const STAFF_HEADERS = ['Name', 'Position', 'Office', 'Extn.', 'Start date', 'Salary']

/**
 * Semicolons separate the cells because the salaries contain commas. Each cell stays a text:
 * "$1,200,000" comes before "$85,600" when compared as such, whereas the start dates, with the
 * year first and padded months and days, sort correctly even as texts.
 */
const STAFF = readTable(`
Tilda Norlund;System Architect;Edinburgh;5421;2011/04/25;$320,800
Goran Winterfeld;Accountant;Tokyo;8422;2011/07/25;$170,750
Ashby Coxwold;Junior Technical Author;San Francisco;1562;2009/01/12;$86,000
Celia Kelmscott;Senior Developer;Edinburgh;6224;2012/03/29;$433,060
Aino Satomaki;Accountant;Tokyo;5407;2008/11/28;$162,700
Brynn Willowby;Int Specialist;New York;4804;2012/12/02;$372,000
Herrod Chance;Sales Assistant;San Francisco;9608;2012/08/06;$137,500
Rhona Davidov;Integration Lead;Tokyo;6200;2010/10/14;$327,900
Colm Hurstley;Developer;San Francisco;2360;2009/09/15;$205,500
Sonia Frostad;Software Engineer;Edinburgh;1667;2008/12/13;$103,600
Jenna Gainsby;Office Manager;London;3814;2008/12/19;$90,560
Quinn Flynnell;Support Lead;Edinburgh;9497;2013/03/03;$342,000
Charde Marsham;Regional Director;San Francisco;6741;2008/10/16;$470,600
Haley Kenward;Senior Marketing Designer;London;3597;2012/12/18;$313,500
Tatya Fitzrow;Regional Director;London;1965;2010/03/17;$385,750
Mikel Silvano;Marketing Designer;London;1581;2012/11/27;$198,500
Paul Byrdsall;Chief Financial Officer (CFO);New York;3059;2010/06/09;$725,000
Gloria Littlewood;Systems Administrator;New York;1721;2009/04/10;$237,500
Bradley Greerson;Software Engineer;London;2558;2012/10/13;$132,000
Dai Riosvale;Personnel Lead;Edinburgh;2290;2012/09/26;$217,500
Jenette Caldwick;Development Lead;New York;1937;2011/09/03;$345,000
Yuri Berrycloth;Chief Marketing Officer (CMO);New York;6154;2009/06/25;$675,000
Caesar Vancebrook;Pre-Sales Support;New York;8330;2011/12/12;$106,450
Doris Wilderson;Sales Assistant;Sydney;3023;2010/09/20;$85,600
Angela Ramosdale;Chief Executive Officer (CEO);London;5797;2009/10/09;$1,200,000
Gavin Joycewell;Developer;Edinburgh;8822;2010/12/22;$92,575
Jenny Changford;Regional Director;Singapore;9239;2010/11/14;$357,650
Brenda Wagnerov;Software Engineer;San Francisco;1314;2011/06/07;$206,850
Fiona Greenhow;Chief Operating Officer (COO);San Francisco;2947;2010/03/11;$850,000
Shou Itomura;Regional Marketing;Tokyo;8899;2011/08/14;$163,000
Michelle Houseman;Integration Specialist;Sydney;2769;2011/06/02;$95,400
Suki Burksworth;Developer;London;6832;2009/10/22;$114,500
Prescott Bartling;Technical Author;London;3606;2011/05/07;$145,000
Gavin Cortezar;Team Leader;San Francisco;2860;2008/10/26;$235,500
Martena Mccraig;Post-Sales Support;Edinburgh;8240;2011/03/09;$324,050
Unity Butlerow;Marketing Designer;San Francisco;5384;2009/12/09;$85,675`)

/**
 * Leaves out the first person and copies the other 35 rows. The whole cell is compared, so "Int
 * Specialist" is replaced while "Integration Specialist" in another row stays as it is.
 */
const STAFF_AGAIN = STAFF.slice(1).map((person) =>
  person.map((text) => (text === 'Int Specialist' ? 'Integration Spec' : text)),
)

/**
 * Makes 36 + 35 + 35 = 106 rows. The last two parts hold the very same row arrays, so changing a
 * cell in one changes it in the other, and neither a row's content nor its identity can serve as a
 * unique key.
 */
export const STAFF_ROWS = [...STAFF, ...STAFF_AGAIN, ...STAFF_AGAIN]

/** May be empty. */
export const generateRandomString = (base = 32, starts = 16) =>
  (1 + Math.random()).toString(base).slice(Math.floor(Math.random() * starts))
