#pragma once

class ContentCheck;

// Says what is wrong with the rooms of the home: their ids, their rows, and what the packer has made for them.
void CheckRooms(ContentCheck& check);
