/*
 * Rates the danger to a king: an attack is CheckMate only if no move ends it.
 */
namespace Pawnhollow.Rules;

public enum KingState
{
    Safe,
    Check,
    CheckMate,
}
