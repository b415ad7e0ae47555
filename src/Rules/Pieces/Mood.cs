/*
 * Moods live in a piece's animator; without one, a piece reads as Calm.
 */
namespace Pawnhollow.Rules;

public enum Mood
{
    Calm,
    Happy,
    Sad,
    Angry,
    Afraid,
    Check,
    CheckMate,
}
