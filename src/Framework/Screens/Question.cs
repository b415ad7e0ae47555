namespace Pawnhollow.Framework;

/// <summary>
/// Asks a yes/no question. Without <see cref="No"/> it is a message with one button, which Escape presses too. Otherwise Escape, the close
/// button and a tap outside the dialog mean no.
/// </summary>
/// <example><code>
/// await screens.Ask(new Question("Pebblecap.Dialog.NoConnection.Message"));
/// if (await screens.Ask(new Question("confirm-deletion") { No = "Pebblecap.Cancel", IsDestructive = true })) ...
/// </code></example>
public sealed class Question(string message, params object[] arguments) : Dialog<bool>(message, arguments, false)
{
    /// <summary>Largest number of <see cref="Profiles"/> for which the usual width is enough, without and with crowns.</summary>
    private const int FewProfiles = 8;
    private const int FewProfilesWithCrowns = 4;

    private const float WideFrame = 900;
    private const float CrownsHeight = 50;

    /// <summary>
    /// Seconds until the answers appear if a wrong one would do harm. An impatient finger may tap the place again where it has opened the question.
    /// </summary>
    private const double ReadingTime = 1;

    private float? frameWidth;

    [Inject] private readonly Screens screens = null!;

    private Button? confirm;
    private Button? cancel;
    private PendingOperation? pendingOperation;
    private DelayedCancelButton? delayedCancelButton;

    public string Yes { get; init; } = "Pebblecap.Ok";

    /// <summary>Key of the answer that changes nothing; null for a message with one button.</summary>
    public string? No { get; init; }

    /// <summary>Whether yes deletes something for good. The yes button is red then, and the other one is highlighted.</summary>
    public bool IsDestructive { get; init; }

    /// <summary>Whether the no button itself was clicked, for questions where closing the dialog means something else.</summary>
    public bool IsDeclined { get; private set; }

    /// <summary>
    /// Operation that yes starts. The question stays open until it ends and shows a progress indicator in place of the answers. After a
    /// while the user can cancel the operation or, once it is committed, stop waiting for it; the answer is no then.
    /// </summary>
    public Func<PendingOperation, Task>? Work { get; set; }

    /// <summary>Profiles that the message is about, shown with avatar and name below it.</summary>
    public IReadOnlyList<ProfileListItem> Profiles { get; init; } = [];

    /// <summary>
    /// Receives the ids of the profiles whose avatars the user taps; null if they can't be chosen. Yes is locked until one is chosen, and only an answer closes
    /// the dialog, so that a tap beside it does not lose the choice.
    /// </summary>
    public ISet<string>? Chosen { get; init; }

    protected override IEnumerable<Element> ExtraElements => Profiles.Count == 0 ? [] :
    [
        new Grid(ProfilesPerRow, ProfileSpacing - AvatarWidth, "Profiles") { LineGap = HasCrowns ? 14 : 40, CentresRest = true }
            .Padded(0, HasCrowns ? 0 : 12).Holding(Profiles.Select(MakeProfile)),
    ];

    /// <summary>Constant, because the texts are arranged only once.</summary>
    protected override float FrameWidth => frameWidth ??=
        Canvas?.Shape != ScreenShape.Portrait && Profiles.Count > (HasCrowns ? FewProfilesWithCrowns : FewProfiles) ? WideFrame
        : HasCrowns ? 664 : base.FrameWidth;

    private bool HasCrowns => Profiles.Any(one => one.Crowns is not null);

    private float AvatarWidth => FrameWidth == WideFrame ? 90 : 104;

    private int ProfilesPerRow => FrameWidth < WideFrame ? 4 : Profiles.Count switch
    {
        <= 5 => 5,
        <= 10 => (Profiles.Count + 1) / 2,
        var many => (many + 2) / 3,
    };

    /// <summary>Distance between two profiles. Fewer of them have room for longer names.</summary>
    private float ProfileSpacing => (FrameWidth - 128) / Math.Min(Profiles.Count, ProfilesPerRow);

    protected override bool CanClose => No is not null && Chosen is null || base.CanClose;

    public override void RequestClose()
    {
        if (pendingOperation is null) base.RequestClose();
        else delayedCancelButton?.Cancel();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (IsDestructive || Chosen is not null || Work is not null) AnswersDelay = Math.Max(AnswersDelay, ReadingTime);
        if (IsDestructive) AddAnswer(Yes, () => _ = Run(Confirm), "interface/children#answer-red");
        if (No is not null) AddAnswer(No, Decline, IsDestructive ? "answer-gold" : "answer-word");
        // In a message that shows progress, the only button cancels. Don't highlight it: few users want that.
        if (!IsDestructive) confirm = AddAnswer(Yes, () => _ = Run(Confirm), IsWaiting && No is null ? "answer-word" : "answer-gold");
        confirm?.Locked = Chosen is { Count: 0 };
        if (Work is null) return;
        cancel = AddAnswer("Pebblecap.Cancel", RequestClose);
        cancel.GameObject.Active = false;
        delayedCancelButton = new DelayedCancelButton(cancel, isOffered => ShowsAnswers = isOffered, () => pendingOperation is null or { IsAbandoned: true }
            ? null
            : pendingOperation.IsCommitted,
            () => pendingOperation?.StopWaiting());
    }

    protected override void Escape()
    {
        if (pendingOperation is not null || CanClose) RequestClose();
        else if (No is null) _ = Run(Confirm);
    }

    private Element MakeProfile(ProfileListItem one)
    {
        var avatar = new AvatarButton(one.Face, width: AvatarWidth, name: one.Id)
        {
            Caption = one.Name,
            Spacing = ProfileSpacing,
            Touchable = Chosen is not null,
        };
        var lastTap = double.NegativeInfinity;
        avatar.Clicked += () =>
        {
            // Many adults double-click a picture. The second click must not undo the choice.
            var isRepeated = Game.Clock.RealTime - lastTap < Input.RepeatTime;
            lastTap = Game.Clock.RealTime;
            if (isRepeated) return;
            if (!Chosen!.Remove(one.Id)) Chosen.Add(one.Id);
            avatar.IsChosen = avatar.IsHappy = Chosen.Contains(one.Id);
            confirm?.Locked = Chosen.Count == 0;
        };
        return one.Crowns is not { } crowns ? avatar : new Group(one.Id).Sized(avatar.Width, avatar.Height + CrownsHeight)
            .Holding(avatar.At(Anchor.Top), new CrownCounter(crowns).Scaled(0.8f).At(Anchor.Bottom));
    }

    private void Decline()
    {
        IsDeclined = true;
        Close();
    }

    private async Task Confirm()
    {
        if (Work is null)
        {
            CloseWith(true);
            return;
        }
        if (pendingOperation is not null) return;
        using var operation = pendingOperation = screens.Begin(Work);
        ShowWaiting(true);
        var cancelOffer = Run(() => delayedCancelButton!.Offer(0));
        try
        {
            if (await operation.Ended()) CloseWith(true);
            else Close();
        }
        catch
        {
            // The work failed. Show the answers again, so that the user can retry.
            cancelOffer.Stop();
            pendingOperation = null;
            ShowWaiting(false);
            throw;
        }
    }

    /// <summary>
    /// Replaces the answers by the progress indicator or brings them back. While the operation runs, the only answer is the cancel button,
    /// which appears after a while.
    /// </summary>
    private void ShowWaiting(bool isWaiting)
    {
        ShowsAnswers = !isWaiting;
        IsProcessing = isWaiting;
        foreach (var answer in Answers) answer.GameObject.Active = answer == cancel == isWaiting;
    }
}
