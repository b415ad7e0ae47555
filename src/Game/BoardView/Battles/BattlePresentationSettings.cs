namespace Pawnhollow;

/// <summary>Markers, pauses, music and sounds of battles.</summary>
public sealed record BattlePresentationSettings
{
    public BoardHighlighter HighlightPlayer { get; init; } = new GenericHighlight();

    public BoardHighlighter HighlightOthers { get; init; } = new GenericHighlight();

    /// <summary>Seconds before the banner drops.</summary>
    public double PauseBeforeBanner { get; init; }

    /// <summary>Seconds from the arrival of the last piece to the first move.</summary>
    public double PauseBeforeFirstMove { get; init; }

    /// <summary>Seconds of celebration after the winning move.</summary>
    public double PauseAfterVictory { get; init; } = 0.7;

    /// <summary>Seconds for which each piece is marked while the opponent thinks.</summary>
    public double TimeSelectPiece { get; init; } = 0.05;

    /// <summary>Seconds for which the opponent's piece and its moves are shown before it moves.</summary>
    public double TimeShowMove { get; init; } = 0.35;

    public AudioEvent? BattleMusic { get; init; }

    public AudioEvent? HuntMusic { get; init; }

    public AudioEvent? ChoosePieceAudio { get; init; }

    /// <summary>Played when the player moves.</summary>
    public AudioEvent? MoveAudio { get; init; }

    /// <summary>Played when the opponent moves. By default <see cref="MoveAudio"/>.</summary>
    public AudioEvent? MoveEnemyAudio { get => field ?? MoveAudio; init; }

    /// <summary>Played when the player gives check, or tries a move that would leave the own king in check.</summary>
    public AudioEvent? CheckAudio { get; init; }

    /// <summary>Played when the opponent gives check.</summary>
    public AudioEvent? CheckEnemyAudio { get; init; }

    public AudioEvent? CheckMateAudio { get; init; }

    public AudioEvent? CheckMateEnemyAudio { get; init; }

    public AudioEvent? BattleWonAudio { get; init; }

    public AudioEvent? BattleLostAudio { get; init; }

    /// <summary>Creates the confetti of a victory. It must destroy itself.</summary>
    public Func<GameObject>? Confetti { get; init; }
}
