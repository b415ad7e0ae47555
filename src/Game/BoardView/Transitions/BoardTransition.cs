namespace Pawnhollow;

/// <summary>Describes how the player's piece moves to another board, or to another cell of the same one, behind a fade.</summary>
public sealed record BoardTransition
{
    /// <summary>Moves the piece to the other board. Otherwise it is hidden, and the other board has a piece of its own.</summary>
    public bool KeepCurrentPlayer { get; init; }

    /// <summary>Keeps the previous board visible.</summary>
    public bool KeepLayerFromActive { get; init; }

    /// <summary>New value of <see cref="Board.Composite"/> for the previous board.</summary>
    public bool FromComposite { get; init; }

    /// <summary>New value of <see cref="Board.Composite"/> for the entered board.</summary>
    public bool ToComposite { get; init; }

    /// <summary>Makes the entered board visible.</summary>
    public bool ActiveLayerTo { get; init; }

    /// <summary>Seconds until the screen is covered.</summary>
    public double FadeInDuration { get; init; } = 0.5;

    /// <summary>Seconds for which the screen stays covered.</summary>
    public double FadeDuration { get; init; }

    /// <summary>Seconds until the screen is uncovered.</summary>
    public double FadeOutDuration { get; init; } = 1;

    /// <summary>Played when the transition starts.</summary>
    public AudioEvent? Audio { get; init; }
}
