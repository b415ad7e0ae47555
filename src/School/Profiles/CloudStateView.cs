using Pawnhollow.Localisation;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.School;

/// <summary>Shows the backup state of a profile. A tap syncs it again.</summary>
/// <param name="getState">Returns the current state.</param>
/// <param name="clicked">Starts a sync.</param>
/// <param name="name">Object name, for code and tests.</param>
public sealed class CloudStateView(Func<BackupState> getState, Action clicked, string name) : Element(name)
{
    /// <summary>Styles in the order of <see cref="BackupState"/>.</summary>
    private static readonly (string Look, string Icon, string Text, SKColor Colour)[] Looks =
    [
        ("failed", "cloud-failed", "OnlyHere", new(0x9c, 0x3a, 0x38)),
        ("waits", "cloud", "NotYet", new(0x73, 0x55, 0x45)),
        ("moving", "cloud-moving", "OnItsWay", new(0x86, 0x50, 0x1a)),
        ("safe", "cloud-done", "Safe", new(0x3a, 0x67, 0x2c)),
    ];

    private readonly Image ground = new() { Touchable = false };
    private readonly Image sign = new() { Touchable = false };
    private readonly Label words = new(fontSize: 22) { Touchable = false, SmallestSize = 22, Align = TextAlign.Left };
    private readonly TouchArea touches = new();
    private BackupState? shown;

    protected override void OnCreated()
    {
        base.OnCreated();
        // A portrait window has room for the icon alone.
        this.For(_ => Show(230, 1), portrait: _ => Show(72, 0));
        this.Holding(ground.Fill(), sign.Sized(40, 40).At(Anchor.Left, 14, 2), words.Sized(162, 40).At(Anchor.Left, 62, 2));
        GameObject.Add(touches);
        touches.Clicked += _ =>
        {
            if (getState() != BackupState.InProgress) clicked();
        };
    }

    private CloudStateView Show(float width, float wordsSeen)
    {
        words.Opacity = wordsSeen;
        return this.Sized(width, 59);
    }

    protected override void LateUpdate()
    {
        var now = getState();
        if (now == shown) return;
        if (shown == BackupState.InProgress && now == BackupState.Safe) _ = sign.Hop();
        shown = now;
        var (look, icon, text, colour) = Looks[(int)now];
        ground.Picture = Game.Content.Get<Picture>("interface/school#cloud-" + look);
        (sign.Picture, sign.Tint) = (Game.Content.Get<Picture>("interface/icons#" + icon), colour);
        words.Localized("Pebblecap.Profiles." + text).Colour = colour;
    }
}
