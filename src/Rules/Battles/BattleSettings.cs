namespace Pawnhollow.Rules;

/// <summary>What battles have in common: their sides and rewards.</summary>
public sealed record BattleSettings
{
    /// <summary>The team of the child's pieces.</summary>
    public string PlayerTeam { get; init; } = "black";

    /// <summary>The team that the game plays.</summary>
    public string OtherTeam { get; init; } = "white";

    /// <summary>How the pawns of the child move, which walk away from it.</summary>
    public BoardPieceMoveProvider? BattleMovePawnUp { get; init; }

    /// <summary>How the pawns of the other side move.</summary>
    public BoardPieceMoveProvider? BattleMovePawnDown { get; init; }

    /// <summary>The name of what each enemy turns into that still stands when the battle is won.</summary>
    public string? ItemEnemies { get; init; }

    /// <summary>The name of what the child gets from a friend whom it has caught at the end of a hunt.</summary>
    public string? Gift { get; init; }
}
