/*
 * Starts SoundBuilder with the command-line words, which pick the sounds to render.
 */
using Pawnhollow.Sound;

SoundBuilder.Run(args);
