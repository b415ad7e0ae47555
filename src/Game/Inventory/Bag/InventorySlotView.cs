using SkiaSharp;

namespace Pawnhollow;

/// <summary>A place on a page of the bag, with what lies in it.</summary>
public sealed class InventorySlotView : Control
{
    private const float Shrunk = 0.05f;
    private const double ChosenTime = 0.2;

    private readonly Handlers<InventorySlotView> touched = new();
    private float chosen;
    private Tag? counter;

    public InventorySlotView(Slot slot) : base($"{slot.X},{slot.Y}")
    {
        Slot = slot;
        this.Sized(124, 164);
    }

    public Slot Slot { get; }

    public Item? Item { get; private set; }

    public int Amount { get; private set; }

    public bool Selected { get; set; }

    /// <summary>Grows from 0 to 1 as the bag opens.</summary>
    public float Shown { get; set; } = 1;

    /// <summary>Whether something lies here that is the child's.</summary>
    public bool Collected => Item is not null && Amount > 0;

    public event Action<InventorySlotView> Touched { add => touched.Add(value); remove => touched.Remove(value); }

    /// <summary>Lays something here. An amount of 0 shows what the child could have.</summary>
    public void SetItem(Item? item, int amount)
    {
        (Item, Amount) = (item, amount);
        counter?.Thing.DestroyNow();
        counter = null;
        if (!Collected) Selected = false;
        else if (item!.Stackable && amount > 1) Add(counter = new Tag($"{amount}").At(Anchor.BottomRight, 4, 4));
    }

    protected override void Used()
    {
        if (Item is not null) touched.Raise(this);
    }

    protected override void LateStep()
    {
        base.LateStep();
        var change = (float)(Game.Clock.RealDelta / ChosenTime);
        chosen = Math.Clamp(Selected ? chosen + change : chosen - change, 0, 1);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // Of many things only those in view are drawn.
        if (canvas.QuickReject(box) || Shown <= 0) return;
        var size = (1 - Shrunk * Sunk) * Shown;
        canvas.Translate(box.MidX, box.MidY);
        canvas.Scale(size);
        canvas.Translate(-box.MidX, -box.MidY);
        var content = Game.Content;
        if (Item is not Card) Kit("frame-well").Draw(canvas, box, SKColors.White, opacity);
        if (Item is not null && Amount > 0) Item.Draw(content, canvas, box, opacity);
        else if (Item is not null) DrawLocked(canvas, box, opacity);
        if (chosen <= 0) return;
        Kit(Item is Card ? "frame-chosen" : "frame-well-chosen").Draw(canvas, box, SKColors.White, opacity * chosen);
        if (Item is not Card) Item?.Draw(content, canvas, box, opacity);

        Picture Kit(string name) => content.Get<Picture>("interface/kit#" + name);

        void DrawLocked(SKCanvas canvas, SKRect box, float opacity)
        {
            if (Item is Card) content.Get<Picture>(Item.Body + "-back").Draw(canvas, box, SKColors.White, opacity);
            else Item!.DrawShape(content, canvas, box, opacity);
            var padlock = Kit("sign-locked");
            padlock.Draw(canvas, SKRect.Create(box.MidX - 27, box.MidY - 34, 54, 68), SKColors.White, opacity);
        }
    }
}
