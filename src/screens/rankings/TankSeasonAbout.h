#pragma once

class UIScrollBar2D;

// Fills a list with the championship's schedule, rules and prizes. Its ranking must have been fetched.
void initAbout(UIScrollBar2D& page);
