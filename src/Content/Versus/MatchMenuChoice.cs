namespace Pawnhollow.Content;

/// <summary>What a child wants to do with a match that runs or has ended.</summary>
internal enum MatchMenuChoice
{
    GoOn,

    /// <summary>The same match from the beginning.</summary>
    Again,

    /// <summary>Another rival, another place.</summary>
    Choose,
    Home,
}
