namespace Pawnhollow.Rules;

/// <summary>Settings that battles share: teams, pawn moves and rewards.</summary>
public sealed record BattleSettings
{
    public string PlayerTeam { get; init; } = "black";

    /// <summary>The opponent's team, played by the game.</summary>
    public string OtherTeam { get; init; } = "white";

    /// <summary>How the player's pawns move: up the board, away from the player.</summary>
    public BoardPieceMoveProvider? BattleMovePawnUp { get; init; }

    /// <summary>How the opponent's pawns move: down the board, towards the player.</summary>
    public BoardPieceMoveProvider? BattleMovePawnDown { get; init; }

    /// <summary>Name of the item into which each remaining enemy turns when the player wins.</summary>
    public string? ItemEnemies { get; init; }

    /// <summary>Name of the item that the player gets from a friend that is captured at the end of a hunt.</summary>
    public string? Gift { get; init; }
}
