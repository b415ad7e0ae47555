namespace Pawnhollow;

/// <summary>How battles look and sound: markers, pauses, music.</summary>
public sealed record BattlePresentationSettings
{
    public BoardHighlighter HighlightPlayer { get; init; } = new GenericHighlight();

    public BoardHighlighter HighlightOthers { get; init; } = new GenericHighlight();

    /// <summary>Seconds before the banner drops.</summary>
    public double PauseBeforeBanner { get; init; } = 0.5;

    /// <summary>Seconds from the last piece in its place to the first move.</summary>
    public double PauseBeforeFirstMove { get; init; } = 1;

    /// <summary>Seconds to rejoice after the move that wins.</summary>
    public double PauseAfterVictory { get; init; } = 2.5;

    /// <summary>Seconds for which each piece is marked while the other side thinks.</summary>
    public double TimeSelectPiece { get; init; } = 0.075;

    /// <summary>Seconds for which the child sees who of the other side is about to move, and where it can go.</summary>
    public double TimeShowMove { get; init; } = 0.5;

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
    public Func<GameObject>? Confetti { get; init; }
}
