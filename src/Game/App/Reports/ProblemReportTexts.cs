namespace Pawnhollow;

/// <summary>Text keys of the dialogs of a problem report; each product has its own.</summary>
public sealed record ProblemReportTexts
{
    public required string Title { get; init; }

    public required string Question { get; init; }

    public required string Yes { get; init; }

    public required string No { get; init; }

    /// <summary>The button that closes a message.</summary>
    public required string Ok { get; init; }

    public required string Sent { get; init; }

    /// <summary>Title of the <see cref="Sent"/> message, if it has one.</summary>
    public string? SentTitle { get; init; }

    public required string FailureTitle { get; init; }

    public required string NoConnection { get; init; }

    public required string Failure { get; init; }

    /// <summary>Whether the message also shows the exception, for the support.</summary>
    public bool HasDetails { get; init; }
}
