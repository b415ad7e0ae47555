using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// A screen that comes over the game and goes again: a bag, a menu, a question. What is on it lies on its <see cref="Page"/>. The game
/// rests meanwhile, and the sheet lives on. The child leaves it by its cross, by Escape, or by a touch beside it.
/// </summary>
/// <example><code>
/// public sealed class Bag : Sheet
/// {
///     public Bag() : base("Bag") => Page.Holding(new Image("panel") { Solid = true }, CreateCloseButton().At(Anchor.TopRight, 36, 36));
/// }
///
/// await screens.Show(new InventoryModel());
/// </code></example>
public abstract class Sheet : Group
{
    /// <summary>
    /// So many seconds nothing that the child does closes it, and a question takes no answer: many touch everything twice, and nobody answers
    /// what he has not read.
    /// </summary>
    internal const double Settling = 0.5;

    /// <summary>How far below its place it begins, in canvas units.</summary>
    private const float Rise = 60;

    /// <summary>Takes the touches that are too early, also those that are let go later.</summary>
    private readonly DimLayer shield = new(name: "Shield") { Colour = SKColor.Empty };

    private readonly List<Button> crosses = [];

    private double openedAt;
    private bool isBuilt;
    private bool isTopmost;

    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    protected Sheet(string name) : this(name, isQuestion: false)
    {
    }

    /// <param name="name">Its name.</param>
    /// <param name="isQuestion">Whether all on it answers something, and not only what lies beside it.</param>
    private protected Sheet(string name, bool isQuestion) : base(name)
    {
        GameObject.IgnoresPause = true;
        DimLayer = new DimLayer(TouchBeside, "Haze").With(new KeyHandler(Key.Escape, () =>
        {
            if (IsSettled) Escape();
        }));
        Page = new Group("Page");
        this.Holding(isQuestion ? [DimLayer, Page, shield] : [DimLayer, shield, Page]);
        DimLayer.GameObject.Active = shield.GameObject.Active = Page.GameObject.Active = Page.Touchable = false;
    }

    /// <summary>Whether anything of it is there.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>It comes, or it begins to go.</summary>
    public event Action<bool>? VisibleChanged;

    /// <summary>What is on it. More can hang there.</summary>
    public Group Page { get; }

    /// <summary>Lies over all that is behind it.</summary>
    protected DimLayer DimLayer { get; }

    /// <summary>Whether one has had the time to see what it is.</summary>
    private bool IsSettled => Game.Clock.RealTime - openedAt >= Settling;

    /// <summary>Whether it has been closed, though one may still see it go.</summary>
    protected internal bool IsClosing { get; private set; }

    /// <summary>How much of the music is left meanwhile.</summary>
    protected virtual float Music => 1;

    /// <summary>Whether the child can leave at all.</summary>
    protected virtual bool CanClose => true;

    /// <summary>Whether something is on its way that the child shall see arrive. A touch on the cross counts meanwhile, and it leaves then.</summary>
    protected virtual bool IsBusy => false;

    /// <summary>Whether the child has left it, though something is still on its way.</summary>
    protected bool IsLeft { get; private set; }

    /// <summary>The child wants to leave.</summary>
    public virtual void RequestClose()
    {
        if (!CanClose || !IsSettled || IsLeft) return;
        if (IsBusy) _ = Run(LeaveSoon);
        else Close();
    }

    /// <summary>It goes now, whatever the child wants.</summary>
    public void Close() => IsClosing = true;

    /// <summary>Only the topmost sheet shows by what one leaves it: two crosses side by side would ask for the wrong one.</summary>
    internal void ShowCrosses(bool topmost)
    {
        isTopmost = topmost;
        foreach (var cross in crosses) cross.Opacity = isTopmost && !IsLeft ? 1 : 0;
    }

    /// <summary>From its coming until it is gone.</summary>
    internal async Task RunUntilClosed()
    {
        // The log knows already why it could not be built. The child is where it was.
        if (!isBuilt) return;
        using var rest = Game.Clock.Pause();
        using var quiet = audio?.Soften(Music, 0.3);
        (IsOpen, IsClosing, openedAt) = (true, false, Game.Clock.RealTime);
        try
        {
            DimLayer.GameObject.Active = shield.GameObject.Active = Page.GameObject.Active = Page.Touchable = true;
            VisibleChanged.Raise(true);
            Game.Sounds.Play("effects/open");
            DimLayer.Opacity = 0;
            Routine[] coming = [DimLayer.FadeTo(1), Run(ComeOrClose), Run(Settle)];
            await Until(() => IsClosing);
            Page.Touchable = false;
            foreach (var one in coming) one.Stop();
            VisibleChanged.Raise(false);
            Game.Sounds.Play("effects/close");
            _ = DimLayer.FadeTo(0);
            await AnimateOut();
        }
        finally
        {
            IsOpen = IsLeft = false;
            if (IsAlive) DimLayer.GameObject.Active = shield.GameObject.Active = Page.GameObject.Active = false;
        }
    }

    /// <summary>How its page comes, and what goes on there by itself.</summary>
    protected virtual async Task AnimateIn() => await Tween(0.3, Ease.BackOut, t =>
    {
        Page.Opacity = Math.Min(1, 0.3f + t);
        Page.Shift = new Vector2(0, -Rise * (1 - t));
    });

    /// <summary>How its page goes.</summary>
    protected virtual async Task AnimateOut() => await Tween(0.18, Ease.QuadIn, t =>
    {
        Page.Opacity = 1 - t;
        Page.Shift = new Vector2(0, -Rise * t);
    });

    protected virtual void Escape() => RequestClose();

    /// <summary>What the user has written is not thrown away by a finger that misses it.</summary>
    protected virtual void TouchBeside()
    {
        if (!Page.GameObject.AllBelow<TextField>().Any(field => field.IsWritten)) RequestClose();
    }

    /// <summary>The button by which one leaves.</summary>
    protected Button CreateCloseButton(string? name = null)
    {
        var cross = new Button(icon: "close", name: name, clicked: RequestClose);
        crosses.Add(cross);
        return cross;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        isBuilt = true;
    }

    /// <summary>The cross goes at once: the touch has been felt. Who looks into the bag meanwhile first closes that.</summary>
    private async Task LeaveSoon()
    {
        IsLeft = true;
        ShowCrosses(isTopmost);
        await Until(() => !IsLeft || !IsBusy && isTopmost);
        // It may have gone meanwhile, and come again.
        if (IsLeft) Close();
    }

    private async Task Settle()
    {
        await RealSeconds(Settling);
        shield.GameObject.Active = false;
    }

    private async Task ComeOrClose()
    {
        try
        {
            await AnimateIn();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, ToString());
            Close();
        }
    }
}
