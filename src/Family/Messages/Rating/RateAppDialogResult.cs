namespace Pawnhollow.Family;

/// <summary>An adult's answer to <see cref="RateAppDialog"/>.</summary>
public enum RateAppDialogResult
{
    RatingRequested,
    RateSkipped,
    FeedbackSkipped,
    FeedbackSubmitted,
}
