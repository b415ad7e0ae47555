namespace Pawnhollow;

/// <summary>Markers, music and sounds of battles.</summary>
public sealed record BattlePresentationSettings
{
    public BoardHighlighter HighlightPlayer { get; init; } = new GenericHighlight();

    public BoardHighlighter HighlightOthers { get; init; } = new GenericHighlight();

    public AudioEvent? BattleMusic { get; init; }

    public AudioEvent? HuntMusic { get; init; }

    public AudioEvent? ChoosePieceAudio { get; init; }

    public AudioEvent? MoveAudio { get; init; }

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
