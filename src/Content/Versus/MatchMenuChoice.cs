namespace Pawnhollow.Content;

/// <summary>What the player wants to do with a running or finished match.</summary>
internal enum MatchMenuChoice
{
    Resume,

    /// <summary>Restart the same match.</summary>
    Again,

    /// <summary>Choose another rival or arena.</summary>
    Choose,
    Home,
}
