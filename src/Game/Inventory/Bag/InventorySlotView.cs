using SkiaSharp;

namespace Pawnhollow;

/// <summary>A slot on a page of the bag, with its item.</summary>
public sealed class InventorySlotView : Control
{
    private const float Shrunk = 0.05f;
    private const double ChosenTime = 0.2;

    /// <summary>Growth of an item with <see cref="Emphasis"/> = 1.</summary>
    private const float Growth = 0.2f;

    /// <summary>Largest rotation of an item with <see cref="Emphasis"/> = 1, in degrees.</summary>
    private const float Wag = 5;

    private float chosen;
    private Tag? counter;
    private readonly NewItemBadge badge = new();

    public InventorySlotView(Slot slot) : base($"{slot.X},{slot.Y}")
    {
        Slot = slot;
        this.Sized(124, 164);
        Add(badge.At(Anchor.TopRight, -2, -4));
    }

    public Slot Slot { get; }

    public Item? Item { get; private set; }

    public int Amount { get; private set; }

    public bool Selected { get; set; }

    /// <summary>Strength from 0 to 1 of the animation that invites the player to select the item: it grows and wags.</summary>
    public float Emphasis { get; set; }

    /// <summary>Whether the player has not looked at the item yet. Shows a badge.</summary>
    public bool IsNew { get => badge.Shown; set => badge.Shown = value; }

    /// <summary>Whether the slot holds an item that the player owns.</summary>
    public bool Collected => Item is not null && Amount > 0;

    public event Action<InventorySlotView>? Touched;

    protected override bool IsRecordable => true;

    /// <summary>Shows an item. With an amount of 0 it is shown as missing.</summary>
    public void SetItem(Item? item, int amount)
    {
        (Item, Amount) = (item, amount);
        counter?.GameObject.DestroyNow();
        counter = null;
        if (!Collected) Selected = false;
        else if (item!.Stackable && amount > 1) Add(counter = new Tag($"{amount}").At(Anchor.BottomRight, 4, 4));
    }

    protected override void OnActivated()
    {
        if (Item is not null) Touched.Raise(this);
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var change = (float)(Game.Clock.RealDelta / ChosenTime);
        chosen = Math.Clamp(Selected ? chosen + change : chosen - change, 0, 1);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // Skip slots outside the visible part of the page.
        if (canvas.QuickReject(box)) return;
        var size = 1 - Shrunk * PressDepth;
        canvas.Translate(box.MidX, box.MidY);
        canvas.Scale(size);
        canvas.Translate(-box.MidX, -box.MidY);
        var content = Game.Content;
        if (Item is not Card) Kit("frame-well").Draw(canvas, box, SKColors.White, opacity);
        if (Item is not null && Amount == 0) DrawLocked(canvas, box, opacity);
        if (Collected && (Item is Card || chosen <= 0)) DrawItem(Item!);
        if (chosen > 0)
        {
            Kit(Item is Card ? "frame-chosen" : "frame-well-chosen").Draw(canvas, box, SKColors.White, opacity * chosen);
            if (Collected && Item is not Card) DrawItem(Item!);
        }
        DrawFocusFrame(canvas, box, opacity);

        Picture Kit(string name) => content.Get<Picture>("interface/kit#" + name);

        void DrawItem(Item item)
        {
            using var _ = new SKAutoCanvasRestore(canvas);
            canvas.RotateDegrees(Emphasis * Wag * MathF.Sin((float)(Game.Clock.RealTime * 25)), box.MidX, box.MidY);
            canvas.Scale(1 + Growth * Emphasis, 1 + Growth * Emphasis, box.MidX, box.MidY);
            item.Draw(content, canvas, box, opacity);
        }

        void DrawLocked(SKCanvas canvas, SKRect box, float opacity)
        {
            if (Item is not Card)
            {
                // No padlock over the silhouette: the player is meant to guess the item.
                Item!.DrawShape(content, canvas, box, opacity);
                return;
            }
            content.Get<Picture>(Item.Body + "-back").Draw(canvas, box, SKColors.White, opacity);
            var padlock = Kit("sign-locked");
            padlock.Draw(canvas, SKRect.Create(box.MidX - 27, box.MidY - 34, 54, 68), SKColors.White, opacity);
        }
    }
}
