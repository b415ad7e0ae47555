using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Asks adults whether they like the game. After a "no", a parent can write what would make it better.</summary>
public sealed class RateAppDialog : Sheet<RateAppDialogResult>
{
    private const float HeightWithText = 470;
    private const double GrowTime = 0.3;

    /// <summary>Seconds in which the pawn cheers about the feedback before the dialog closes.</summary>
    private const double Thanks = 0.9;

    /// <summary>Distance by which the frame moves up, so that the on-screen keyboard does not cover it.</summary>
    private const float AboveKeyboard = 190;

    private const int LongestWords = 2000;

    private readonly Group frame = new("Frame");
    private readonly Group question = new("Question");
    private readonly Group feedback = new("Feedback");
    private readonly CharacterElement king = new("king", 0.62f);
    private readonly CharacterElement pawn = new("pawn", 0.58f);
    private readonly TextField words = new(name: "words") { IsLong = true, CharacterLimit = LongestWords };
    private readonly Button send;
    private float grown;
    private float lift;

    [Inject] private readonly ParentGate gate = null!;
    [Inject] private readonly FeedbackOutbox outbox = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public RateAppDialog() : base("Rating", RateAppDialogResult.RateSkipped)
    {
        send = MakeAnswer("Rating.Send", () => _ = Run(Submit), "answer-gold").At(Anchor.Bottom, 0, 76);
        question.Holding(
            new Label(fontSize: 40) { SmallestSize = 26 }.Localized("enjoying_long_question_pawnhollow").Sized(540, 56).At(Anchor.Top, 0, 70),
            new Label(fontSize: 26) { UsesTextFont = true, SmallestSize = 20 }.Localized("Rating.ForParents").Sized(540, 36).At(Anchor.Top, 0, 127),
            MakeAnswer("Rating.No", () => _ = Run(AskForFeedback)).For(one => one.At(Anchor.Bottom, -137, 66), portrait: one => one.At(Anchor.Bottom, 0, 66)),
            MakeAnswer("Rating.Yes", RequestRating, "answer-gold").For(one => one.At(Anchor.Bottom, 137, 66), portrait: one => one.At(Anchor.Bottom, 0, 164)));
        feedback.Holding(
            new Label(fontSize: 38) { SmallestSize = 26 }.Localized("Rating.Feedback").Sized(540, 56).At(Anchor.Top, 0, 48),
            words.Sized(528, 178).At(Anchor.Top, 0, 116), send);
        Page.Add(frame.Holding(
            new Image("frame-message") { Solid = true }.Fill(), king.At(Anchor.Top, -60, 10), pawn.At(Anchor.Top, 64, 10),
            question, feedback, new Button(icon: "close", clicked: Skip).At(Anchor.TopRight, -30, -28)));
        frame.For(one => Fit(one, 640, 350), portrait: one => Fit(one, 664, 448));
        feedback.GameObject.Active = frame.Touchable = false;
        send.Locked = true;
        words.Changed += text => send.Locked = string.IsNullOrWhiteSpace(text);
    }

    protected override async Task AnimateIn()
    {
        LogEvent("Rate Dialog Question Shown");
        king.Appear();
        pawn.Appear();
        await base.AnimateIn();
        // Enabled only now, so that a double tap on the previous screen does not answer the question.
        frame.Touchable = true;
        _ = king.Play("special");
        pawn.Cheer();
    }

    protected override void Escape() => Skip();

    /// <summary>Ignores taps outside the dialog, so that an accidental one does not close it.</summary>
    protected override void OnTapOutside()
    {
    }

    private static Button MakeAnswer(string text, Action given, string look = "answer-word") =>
        new Button(look, text: "", clicked: given, name: text).Localized(text).Sized(254, 78);

    private Group Fit(Group one, float width, float high) =>
        one.Sized(width, float.Lerp(high, HeightWithText, grown)).At(Anchor.Middle, 0, float.Lerp(-51, lift - 81, grown));

    private void RequestRating()
    {
        LogEvent("Rate Dialog Request Review");
        CloseWith(RateAppDialogResult.RatingRequested);
    }

    /// <summary>Only adults may write to the developers. If the gate is not passed, the dialog closes, and the child plays on.</summary>
    private async Task AskForFeedback()
    {
        if (await gate.AskYearOfBirth()) ShowFeedback();
        else Skip();
    }

    private void ShowFeedback()
    {
        LogEvent("Rate Dialog Negative Feedback Input Box Shown");
        question.GameObject.Active = false;
        feedback.GameObject.Active = true;
        // Decide this only once: a frame that rose at the first touch would put "Send" below a second tap on the text.
        lift = Game.Input.HasMouse ? 0 : AboveKeyboard;
        pawn.Cheer(false);
        king.PlayIdle();
        words.Select();
        _ = Run(async () => await Tween(GrowTime, Ease.QuadInOut, t =>
        {
            (grown, feedback.Opacity) = (t, t);
            frame.Rearrange();
        }));
    }

    private void Skip()
    {
        if (!frame.Touchable) return;
        var isWriting = feedback.GameObject.Active;
        LogEvent(isWriting ? "Rate Dialog Closed Negative Feedback" : "Rate Dialog Closed");
        CloseWith(isWriting ? RateAppDialogResult.FeedbackSkipped : RateAppDialogResult.RateSkipped);
    }

    private async Task Submit()
    {
        LogEvent("Rate Dialog Submit Negative Feedback");
        // Before the animation, because the parent may close the window now.
        outbox.Send(words.Value.Trim());
        frame.Touchable = false;
        words.Locked = true;
        pawn.Cheer();
        await Seconds(Thanks);
        CloseWith(RateAppDialogResult.FeedbackSubmitted);
    }

    private void LogEvent(string what) => analytics.LogEvent(what);
}
