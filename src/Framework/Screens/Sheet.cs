using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// A modal screen such as a bag, a menu or a question, with its content on <see cref="Page"/>. The game is paused while it is open; only
/// the sheet keeps running. The player closes it with the close button, Escape or a tap outside the page.
/// </summary>
/// <example><code>
/// public sealed class Bag : Sheet
/// {
///     public Bag() : base("Bag") => Page.Holding(new Image("panel") { Solid = true }, CreateCloseButton().At(Anchor.TopRight, 36, 36));
/// }
///
/// await screens.Show(new Bag());
/// </code></example>
public abstract class Sheet : Group
{
    /// <summary>
    /// Seconds after opening in which the player can't close the sheet, and a question takes no answer. Children often double-tap, and
    /// nobody can answer a question before reading it.
    /// </summary>
    internal const double SettleTime = Input.RepeatTime;

    /// <summary>Distance by which the page slides up when it opens and down when it closes, in canvas units.</summary>
    private const float Rise = 60;

    /// <summary>
    /// Invisible layer that blocks touches for the first <see cref="SettleTime"/> seconds. A touch that begins on it stays blocked, even if it
    /// is released later.
    /// </summary>
    private readonly Group shield = new Group("Shield") { Solid = true }.FillWindow().With(new TouchArea());

    private readonly List<Button> closeButtons = [];

    /// <summary>When the sheet was opened, or returned to an earlier page.</summary>
    private double openedAt;
    private bool isBuilt;
    private bool isTopmost;

    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    protected Sheet(string name) : this(name, isQuestion: false)
    {
    }

    /// <param name="name">Object name, for code and tests.</param>
    /// <param name="isQuestion">Whether the page itself is blocked during the first <see cref="SettleTime"/> seconds too, not only the area
    /// outside it.</param>
    private protected Sheet(string name, bool isQuestion) : base(name)
    {
        GameObject.IgnoresPause = true;
        DimLayer = new DimLayer(OnTapOutside, "DimLayer").With(new KeyHandler(Key.Escape, () =>
        {
            if (IsSettled) Escape();
        }));
        Page = new Group("Page");
        // The shield has no touch handlers. Otherwise, the next tap would be ignored as a repetition of the blocked one.
        this.Holding(isQuestion ? [DimLayer, Page, shield] : [DimLayer, shield, Page]);
        DimLayer.GameObject.Active = shield.GameObject.Active = Page.GameObject.Active = Page.Touchable = false;
    }

    /// <summary>Whether any part of the sheet is visible, also while it opens or closes.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Raised with true when the sheet begins to open, and with false when it begins to close.</summary>
    public event Action<bool>? VisibleChanged;

    /// <summary>Container for the content of the sheet. Other code may add elements to it.</summary>
    public Group Page { get; }

    /// <summary>Dims everything behind the sheet and receives the taps outside the page.</summary>
    protected DimLayer DimLayer { get; }

    /// <summary>Whether the sheet has been open long enough for the player to see what it is.</summary>
    private bool IsSettled => Game.Clock.RealTime - openedAt >= SettleTime;

    /// <summary>Whether the sheet has been closed. Its closing animation may still be running.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>Share of the music volume that remains while the sheet is open, from 0 to 1.</summary>
    protected virtual float MusicVolume => 1;

    /// <summary>Whether the player may close the sheet.</summary>
    protected virtual bool CanClose => true;

    /// <summary>
    /// Whether an animation is running whose end the player should see, such as an item on its way into the bag. A request to close is
    /// remembered meanwhile and carried out afterwards.
    /// </summary>
    protected virtual bool IsBusy => false;

    /// <summary>Whether the player has asked to close the sheet, but <see cref="IsBusy"/> still delays it.</summary>
    protected bool IsCloseRequested { get; private set; }

    /// <summary>
    /// Closes the sheet on behalf of the player. Does nothing if <see cref="CanClose"/> is false or the sheet has only just opened; waits
    /// while <see cref="IsBusy"/> is true.
    /// </summary>
    public virtual void RequestClose()
    {
        if (!CanClose || !IsSettled || IsCloseRequested) return;
        if (IsBusy) _ = Run(CloseWhenIdle);
        else Close();
    }

    /// <summary>Closes the sheet at once, even if the player may not close it. Other fingers on its controls have no effect.</summary>
    public void Close() => (IsClosing, Page.Touchable) = (true, false);

    /// <summary>
    /// Shows the close buttons only while the sheet is the topmost one. With two of them side by side, the player might tap the wrong one.
    /// </summary>
    internal void ShowCloseButtons(bool topmost)
    {
        isTopmost = topmost;
        foreach (var closeButton in closeButtons) closeButton.Opacity = isTopmost && !IsCloseRequested ? 1 : 0;
    }

    /// <summary>Shows an earlier page of the sheet. Ignores further requests for a moment, because a double tap must not close the sheet as well.</summary>
    protected void ReturnTo(Action showPage)
    {
        if (!IsSettled) return;
        openedAt = Game.Clock.RealTime;
        showPage();
    }

    /// <summary>Opens the sheet and returns after its closing animation. The game is paused meanwhile.</summary>
    internal async Task RunUntilClosed()
    {
        // The sheet could not be built; the log has the reason already. The player stays on the screen behind it.
        if (!isBuilt) return;
        using var pause = Game.Clock.Pause();
        using var softenedMusic = audio?.Soften(MusicVolume);
        (IsOpen, IsClosing, openedAt) = (true, false, Game.Clock.RealTime);
        try
        {
            DimLayer.GameObject.Active = shield.GameObject.Active = Page.GameObject.Active = Page.Touchable = true;
            Game.Input.CancelTouches();
            VisibleChanged.Raise(true);
            Game.Sounds.Play("effects/open");
            DimLayer.Opacity = 0;
            Routine[] openingRoutines = [DimLayer.FadeTo(1), Run(AnimateInOrClose), Run(RemoveShield)];
            await Until(() => IsClosing);
            Page.Touchable = false;
            foreach (var routine in openingRoutines) routine.Stop();
            VisibleChanged.Raise(false);
            Game.Sounds.Play("effects/close");
            _ = DimLayer.FadeTo(0);
            await AnimateOut();
        }
        finally
        {
            IsOpen = IsCloseRequested = false;
            if (IsAlive) DimLayer.GameObject.Active = shield.GameObject.Active = Page.GameObject.Active = false;
        }
    }

    /// <summary>
    /// Plays the opening animation. An override may go on with routines of the page afterwards; closing the sheet stops them.
    /// </summary>
    protected virtual async Task AnimateIn() => await Tween(0.3, Ease.BackOut, t =>
    {
        Page.Opacity = Math.Min(1, 0.3f + t);
        Page.Shift = new Vector2(0, -Rise * (1 - t));
    });

    protected virtual async Task AnimateOut() => await Tween(0.18, Ease.QuadIn, t =>
    {
        Page.Opacity = 1 - t;
        Page.Shift = new Vector2(0, -Rise * t);
    });

    protected virtual void Escape() => RequestClose();

    /// <summary>
    /// Called on a tap outside the page. Does not close the sheet if the user has typed something, so that a stray tap can't discard it.
    /// </summary>
    protected virtual void OnTapOutside()
    {
        if (!Page.GameObject.AllBelow<TextField>().Any(field => field.WasEdited)) RequestClose();
    }

    /// <summary>Creates a button that closes the sheet. It is hidden while another sheet lies on top.</summary>
    /// <param name="isPrimary">See <see cref="Control.IsPrimary"/>. The hint hand shows the button then.</param>
    protected Button CreateCloseButton(bool isPrimary = false)
    {
        var closeButton = new Button(icon: "close", clicked: RequestClose) { IsPrimary = isPrimary };
        closeButtons.Add(closeButton);
        return closeButton;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        isBuilt = true;
    }

    /// <summary>
    /// Hides the close button at once, as feedback for the tap, and closes the sheet later: when it is no longer busy, and after any sheet
    /// on top of it has been closed.
    /// </summary>
    private async Task CloseWhenIdle()
    {
        IsCloseRequested = true;
        ShowCloseButtons(isTopmost);
        await Until(() => !IsCloseRequested || !IsBusy && isTopmost);
        // Other code may have closed the sheet meanwhile, and even opened it again.
        if (IsCloseRequested) Close();
    }

    private async Task RemoveShield()
    {
        await RealSeconds(SettleTime);
        shield.GameObject.Active = false;
    }

    private async Task AnimateInOrClose()
    {
        try
        {
            await AnimateIn();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"The opening of {this} failed, so it was closed");
            Close();
        }
    }
}
