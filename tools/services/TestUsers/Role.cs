namespace Pawnhollow.LocalServices;

/// <summary>What somebody is to the game.</summary>
public enum Role
{
    Teacher,
    Pupil,
    Parent,

    /// <summary>A family that plays without having told its name.</summary>
    Nameless,
}
