namespace Pawnhollow.Rules;

/// <summary>How a piece feels, which everybody can see.</summary>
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
