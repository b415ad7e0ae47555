namespace Pawnhollow.Content;

/// <summary>
/// What stands round the board in an arena. A rival is a guest, and the child is at home; two children are friends. A player who sits on the
/// other side finds his corner there, turned round.
/// </summary>
public sealed record ArenaDecor
{
    public required ArenaCorner Home { get; init; }

    public required ArenaCorner Guest { get; init; }

    public required ArenaCorner FriendsLeft { get; init; }

    public required ArenaCorner FriendsRight { get; init; }

    /// <summary>Behind the board, where there is room for it.</summary>
    public IReadOnlyList<Decoration> Far { get; init; } = [];

    /// <summary>Whether water lies behind the land.</summary>
    public bool HasSea { get; init; }

    /// <summary>The corners on the left and on the right, for the players there.</summary>
    public (ArenaCorner Left, ArenaCorner Right) For(MatchSide left, MatchSide right) => (left.IsHuman, right.IsHuman) switch
    {
        (true, true) => (FriendsLeft, FriendsRight),
        (false, _) => (Guest.Turned, Home.Turned),
        _ => (Home, Guest),
    };
}
