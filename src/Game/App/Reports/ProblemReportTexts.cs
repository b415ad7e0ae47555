namespace Pawnhollow;

/// <summary>What a product says around a report of a problem. All are keys.</summary>
public sealed record ProblemReportTexts
{
    public required string Title { get; init; }

    public required string Question { get; init; }

    public required string Yes { get; init; }

    public required string No { get; init; }

    /// <summary>Closes what only tells something.</summary>
    public required string Ok { get; init; }

    public required string Sent { get; init; }

    /// <summary>Above that, if the text needs it.</summary>
    public string? SentTitle { get; init; }

    public required string FailureTitle { get; init; }

    public required string NoConnection { get; init; }

    public required string Failure { get; init; }

    /// <summary>Whether the failure itself stands below, for those who are asked for help.</summary>
    public bool HasDetails { get; init; }
}
