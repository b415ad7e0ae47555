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
    /// <summary>Size of a row of <see cref="Profiles"/>. Fewer of them have room for longer names.</summary>
    private const int ProfilesPerRow = 4;
    private const float RowWidth = 512;
    private const float AvatarWidth = 104;

    [Inject] private readonly Screens screens = null!;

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
    public Func<PendingOperation, Task>? Work { get; init; }

    /// <summary>Profiles that the message is about, shown with avatar and name below it.</summary>
    public IReadOnlyList<ProfileListItem> Profiles { get; init; } = [];

    protected override IEnumerable<Element> ExtraElements => Profiles.Count == 0 ? [] :
    [
        new Grid(ProfilesPerRow, ProfileSpacing - AvatarWidth, "Profiles") { LineGap = 40 }.Padded(0, 12).Holding(
            Profiles.Select(one =>
                new AvatarButton(one.Face, width: AvatarWidth, name: one.Id) { Caption = one.Name, Spacing = ProfileSpacing, Touchable = false })),
    ];

    private float ProfileSpacing => RowWidth / Math.Min(Profiles.Count, ProfilesPerRow);

    protected override bool CanClose => No is not null || base.CanClose;

    public override void RequestClose()
    {
        if (pendingOperation is null) base.RequestClose();
        else delayedCancelButton?.Cancel();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (IsDestructive) AddAnswer(Yes, () => _ = Run(Confirm), "interface/children#answer-red");
        if (No is not null) AddAnswer(No, Decline, IsDestructive ? "answer-gold" : "answer-word");
        // In a message that shows progress, the only button cancels. Don't highlight it: few users want that.
        if (!IsDestructive) AddAnswer(Yes, () => _ = Run(Confirm), IsWaiting && No is null ? "answer-word" : "answer-gold");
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
        else _ = Run(Confirm);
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
