namespace Pawnhollow.Content;

/// <summary>
/// The objects around the board of an arena. Against a rival, the player has the home corner and the rival the guest corner; two players
/// have the corners of friends.
/// </summary>
public sealed record ArenaDecor
{
    public required ArenaCorner Home { get; init; }

    public required ArenaCorner Guest { get; init; }

    public required ArenaCorner FriendsLeft { get; init; }

    public required ArenaCorner FriendsRight { get; init; }

    /// <summary>Objects behind the board, where there is room for them.</summary>
    public IReadOnlyList<Decoration> Background { get; init; } = [];

    /// <summary>Whether there is water behind the land.</summary>
    public bool HasSea { get; init; }

    /// <summary>
    /// Returns the corners on the left and on the right for these players. They are mirrored unless the left player is human.
    /// </summary>
    public (ArenaCorner Left, ArenaCorner Right) For(MatchSide left, MatchSide right) => (left.IsHuman, right.IsHuman) switch
    {
        (true, true) => (FriendsLeft, FriendsRight),
        (false, _) => (Guest.Mirrored, Home.Mirrored),
        _ => (Home, Guest),
    };
}
