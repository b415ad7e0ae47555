namespace Pawnhollow.Rules;

/// <summary>The mood that a piece shows.</summary>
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
