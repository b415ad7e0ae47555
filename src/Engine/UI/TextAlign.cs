/*
 * Places each line of a TextBlock horizontally in its box; vertically, Draw centres the whole
 * block.
 */
namespace Pawnhollow.Engine;

public enum TextAlign
{
    Left,
    Middle,
    Right,
}
