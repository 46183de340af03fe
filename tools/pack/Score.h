#pragma once
#include <string>
#include <string_view>

// Plays a short score and answers the sound as a WAV file. Throws when it can't be read.
//
//   # remarks
//   tempo 96                        beats a minute; without it a beat is a second
//   loop                            begins again at its end: what still sounds there rings on into the beginning
//   room 0.3                        how much of a hall is in it
//   volume 0.6                      of its loudest moment
//   voice guitar pan=-0.3 decay=1.2
//     c3:2 g3:0.5 e4 c5 - | f3+a3:2 4x(c4 e4)
//
// Notes follow each other: a name with its octave, its beats after a colon (else as the one before), and its strength
// after a star; + sounds them together, - is silence, bars are for the eye. A line of notes goes on where the last one
// of its voice ended. What each sound is made of stands in Score.cpp.
//
// Settings of a voice: volume, pan (-1 to 1), attack, decay, sustain (a part of the volume), release (seconds), slide
// (half tones within the note), vibrato (half tones), below and above (what it keeps, in Hz), shift (half tones).
std::string RenderScore(std::string_view text);

// The places where two voices rub: notes a half tone apart, or that and octaves, that sound together for half a second
// or longer. A line for each; some may be meant.
std::string FindRubs(std::string_view text);
