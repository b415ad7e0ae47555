using Pawnhollow.Localisation;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.School;

/// <summary>Says how safe the game of a child is. A touch sends it up once more.</summary>
/// <param name="safety">Tells that at any moment.</param>
/// <param name="touched">Sends it.</param>
/// <param name="name">By which code and tests find it.</param>
public sealed class CloudStateView(Func<BackupState> safety, Action touched, string name) : Element(name)
{
    /// <summary>In the order of <see cref="BackupState"/>.</summary>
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
        // A narrow window has room for the sign alone.
        this.For(_ => Show(196, 1), portrait: _ => Show(72, 0));
        this.Holding(ground.Fill(), sign.Sized(40, 40).At(Anchor.Left, 14, 2), words.Sized(128, 40).At(Anchor.Left, 62, 2));
        GameObject.Add(touches);
        touches.Clicked += _ =>
        {
            if (safety() != BackupState.OnItsWay) touched();
        };
    }

    private CloudStateView Show(float width, float wordsSeen)
    {
        words.Opacity = wordsSeen;
        return this.Sized(width, 59);
    }

    protected override void LateUpdate()
    {
        var now = safety();
        if (now == shown) return;
        if (shown == BackupState.OnItsWay && now == BackupState.Safe) _ = sign.Hop();
        shown = now;
        var (look, icon, text, colour) = Looks[(int)now];
        ground.Picture = Game.Content.Get<Picture>("interface/school#cloud-" + look);
        (sign.Picture, sign.Tint) = (Game.Content.Get<Picture>("interface/icons#" + icon), colour);
        words.Localized("Pebblecap.Profiles." + text).Colour = colour;
    }
}
