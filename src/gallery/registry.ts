import * as Alert from './stories/Alert'
import * as AnimatedSectionList from './stories/AnimatedSectionList'
import * as Badge from './stories/Badge'
import * as BottomSheet from './stories/BottomSheet'
import * as Button from './stories/Button'
import * as ButtonGroup from './stories/ButtonGroup'
import * as Calendar from './stories/Calendar'
import * as Card from './stories/Card'
import * as DatePicker from './stories/DatePicker'
import * as DeviceIntegrity from './stories/DeviceIntegrity'
import * as Dropdown from './stories/Dropdown'
import * as DurationInput from './stories/DurationInput'
import * as FailedFetch from './stories/FailedFetch'
import * as FormList from './stories/FormList'
import * as HTMLRenderer from './stories/HTMLRenderer'
import * as Icon from './stories/Icon'
import * as ListItem from './stories/ListItem'
import * as Modal from './stories/Modal'
import * as MultiSelect from './stories/MultiSelect'
import * as PhoneNumberInput from './stories/PhoneNumberInput'
import * as RadioButtonSelect from './stories/RadioButtonSelect'
import * as ScreenContainer from './stories/ScreenContainer'
import * as SearchBar from './stories/SearchBar'
import * as SimpleListItem from './stories/SimpleListItem'
import * as Slider from './stories/Slider'
import * as SwipeableRow from './stories/SwipeableRow'
import * as Table from './stories/Table'
import * as TableDrawer from './stories/TableDrawer'
import * as TermsListItem from './stories/TermsListItem'
import * as TextArea from './stories/TextArea'
import * as Tick from './stories/Tick'
import * as TimeSelect from './stories/TimeSelect'
import * as Toastie from './stories/Toastie'
import * as Typography from './stories/Typography'
import * as WayBack from './stories/WayBack'
import type { StoryModule } from './storyModule'

/** In the order in which the gallery lists them. */
export const getStories = (): readonly StoryModule[] => [
  Alert,
  AnimatedSectionList,
  Badge,
  BottomSheet,
  Button,
  ButtonGroup,
  Calendar,
  Card,
  DatePicker,
  Dropdown,
  FailedFetch,
  HTMLRenderer,
  Icon,
  DeviceIntegrity,
  ListItem,
  Modal,
  PhoneNumberInput,
  ScreenContainer,
  SearchBar,
  SimpleListItem,
  SwipeableRow,
  Table,
  TableDrawer,
  TermsListItem,
  TextArea,
  TimeSelect,
  Toastie,
  Typography,
  WayBack,
  DurationInput,
  MultiSelect,
  RadioButtonSelect,
  Slider,
  Tick,
  FormList,
]
