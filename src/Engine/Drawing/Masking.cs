/*
 * Chooses on which side of its groups' masks a visual shows.
 */
namespace Pawnhollow.Engine;

public enum Masking
{
    None = 0,
    Inside = 1,
    Outside = 2,
}
