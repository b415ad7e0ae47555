namespace Pawnhollow.Family;

/// <summary>What a grown-up has answered to the question how he likes the game.</summary>
public enum RateAppDialogResult
{
    RatingRequested,
    RateSkipped,
    FeedbackSkipped,
    FeedbackSubmitted,
}
