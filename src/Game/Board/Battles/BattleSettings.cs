namespace Pawnhollow;

/// <summary>What battles have in common: their sides, markers, sounds and rewards.</summary>
public sealed record BattleSettings
{
    /// <summary>The team of the child's pieces.</summary>
    public string PlayerTeam { get; init; } = "black";

    /// <summary>The team that the game plays.</summary>
    public string IATeam { get; init; } = "white";

    /// <summary>How the pawns of the child move, which walk away from it.</summary>
    public BoardPieceMoveProvider? BattleMovePawnUp { get; init; }

    /// <summary>How the pawns of the other side move.</summary>
    public BoardPieceMoveProvider? BattleMovePawnDown { get; init; }

    public BoardHighlighter HighlightPlayer { get; init; } = new GenericHighlight();

    public BoardHighlighter HighlightIA { get; init; } = new GenericHighlight();

    /// <summary>What each enemy turns into that still stands when the battle is won.</summary>
    public Item? ItemEnemies { get; init; }

    /// <summary>Seconds before the banner drops.</summary>
    public double PauseBeforeBanner { get; init; } = 0.5;

    /// <summary>Seconds from the last piece in its place to the first move.</summary>
    public double PauseBeforeFirstMove { get; init; } = 1;

    /// <summary>Seconds to rejoice after the move that wins.</summary>
    public double PauseAfterVictory { get; init; } = 2.5;

    /// <summary>At each turn of the child, the piece is already chosen that can take somebody, or that moved last.</summary>
    public bool ChoosesForPlayer { get; init; }

    public AudioEvent? BattleMusic { get; init; }

    public AudioEvent? HuntMusic { get; init; }

    public AudioEvent? ChoosePieceAudio { get; init; }

    public AudioEvent? MoveAudio { get; init; }

    /// <summary>The child gives check, or tries a move that would leave its own king in check.</summary>
    public AudioEvent? CheckAudio { get; init; }

    /// <summary>The other side gives check.</summary>
    public AudioEvent? CheckEnemyAudio { get; init; }

    public AudioEvent? CheckMateAudio { get; init; }

    public AudioEvent? CheckMateEnemyAudio { get; init; }

    public AudioEvent? BattleWonAudio { get; init; }

    public AudioEvent? BattleLostAudio { get; init; }

    /// <summary>Makes what flies up where a battle was won. It vanishes by itself.</summary>
    public Func<Thing>? Confetti { get; init; }
}
