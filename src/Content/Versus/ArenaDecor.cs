namespace Pawnhollow.Content;

/// <summary>
/// What stands around the board in an arena. Against a rival, the player has the home corner and the rival the guest corner; two players
/// have the corners of friends. For a player on the right, the corners are mirrored.
/// </summary>
public sealed record ArenaDecor
{
    public required ArenaCorner Home { get; init; }

    public required ArenaCorner Guest { get; init; }

    public required ArenaCorner FriendsLeft { get; init; }

    public required ArenaCorner FriendsRight { get; init; }

    /// <summary>Objects behind the board, where there is room for them.</summary>
    public IReadOnlyList<Decoration> Far { get; init; } = [];

    /// <summary>Whether there is water behind the land.</summary>
    public bool HasSea { get; init; }

    /// <summary>Returns the corners on the left and on the right for these players.</summary>
    public (ArenaCorner Left, ArenaCorner Right) For(MatchSide left, MatchSide right) => (left.IsHuman, right.IsHuman) switch
    {
        (true, true) => (FriendsLeft, FriendsRight),
        (false, _) => (Guest.Turned, Home.Turned),
        _ => (Home, Guest),
    };
}
