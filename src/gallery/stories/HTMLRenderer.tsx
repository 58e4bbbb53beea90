/*
 * Feeds the HTML renderer a plain paragraph, a long notice with mixed markup, and a table. The
 * sources are fixed strings built at module level, with filler text in places, and each story only
 * passes one on.
 */
import type { ComponentType } from 'react'
import { ScrollView } from 'react-native'

import { HTMLRenderer } from '@/components'

import { lorem } from '../lorem'

/**
 * Sets a black background behind the stories and lets the long ones scroll.
 */
const BlackScroll = (Story: ComponentType) => (
  <ScrollView contentContainerStyle={{ backgroundColor: 'black', padding: 16 }}>
    <Story />
  </ScrollView>
)

export default { title: 'HTML Renderer', component: HTMLRenderer, decorators: [BlackScroll] }

export const Text = () => <HTMLRenderer source={`<p>${lorem(206)}</p>`} />

/**
 * The pieces are joined without spaces or line breaks between them. Some filler lengths are picked
 * to end on a whole word: 26 stops after "amet" and 55 after "elit", so the bold words that follow
 * read on properly.
 */
const NOTICE =
  `<div><h2>IMPORTANT INFORMATION</h2><p>${lorem(113)}</p>` +
  '<img class="app-icon" src="https://www.example.com/logo.png" alt="Varnholt">' +
  '<h5>Privacy and Personal Information</h5></div>' +
  '<div><hr><p>This system is to be used by authorised personnel only.</p>' +
  '<p>Users keep their access secure by the following measures:<ol type="i">' +
  '<li>maintaining the security of their passwords;</li>' +
  '<li>securing their computers while they are signed in.</li></ol></p>' +
  '<div><h5>Athletes</h5><p>Health information of athletes is kept for at least 25 years, and may be kept until the ' +
  'athlete is 75. By entering information you consent to its being held by a sports agency under its ' +
  '<a href="https://www.example.com/privacy" target="_blank">Health Privacy Policy</a>.</p>' +
  `<h3>${lorem(26)}</h3><p>${lorem(55)} <b>Tempor incididunt</b> ut labore et dolore.</p></div>`

export const ComplexHTMLBlock = () => <HTMLRenderer source={NOTICE} />

/**
 * Here the line breaks and the indentation are part of the source. The first column style spans
 * two columns and the second covers the third; the last row has only two cells for three columns.
 */
const PRICE_LIST = `
  <div>
    <h1>IMPORTANT INFORMATION</h1>
    <p>${lorem(206)}</p>
    <table>
      <colgroup>
        <col span="2" style="background-color: red">
        <col style="background-color: yellow">
      </colgroup>
      <tr><th>ISBN</th><th>Title</th><th>Price</th></tr>
      <tr><td>3476896</td><td>Title 1</td><td>$53</td></tr>
      <tr><td>4757392</td><td>Title 2</td><td>$20</td></tr>
      <tr><td>2374839</td><td>Title 3</td><td>$32</td></tr>
      <tr><td>Category</td><td>29493</td></tr>
    </table>
  </div>`

export const Table = () => <HTMLRenderer source={PRICE_LIST} />
