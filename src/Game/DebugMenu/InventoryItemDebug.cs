/*
 * Shows one item as a button that adds it, with a smaller button that removes it. Both go through
 * Change, which alters the inventory, records the grant in the save and then reads the count back.
 * The amount follows only changes made here, because nothing else calls Refresh after creation.
 */
using SkiaSharp;

namespace Pawnhollow;

/// <summary>An item on the page, with the amount that the player owns.</summary>
public sealed class InventoryItemDebug : Element
{
    public const float Side = 104;

    private readonly Item item;
    private readonly Label amount = new(fontSize: 24) { Touchable = false };
    private readonly Button decrement;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly ProfileStatusManager progress = null!;

    public InventoryItemDebug(Item item) : base($"{item.Name} row")
    {
        this.item = item;
        decrement = new Button("answer-word", text: "−", clicked: () => Change(-1), name: $"no {item.Name}") { FontSize = 22 };
        // The drawing, the name and the amount are not touchable, so that a tap on them still
        // reaches the button below.
        this.Holding(
            new Button("interface/children#line", clicked: () => Change(1), name: item.Name).Fill().Holding(
                new Drawing(item) { Touchable = false }.Fill(8, 6, 38, 40),
                new Label(item.Name, 14) { UsesTextFont = true, Touchable = false, SmallestSize = 9 }.High(18).At(Anchor.Bottom, 0, 8)
                    .FillWidth(4, 4),
                amount.Sized(40, 28).At(Anchor.TopRight, 3, 40)),
            decrement.Sized(40, 36).At(Anchor.TopRight, 3, 3));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Refresh();
    }

    /// <summary>Adds or removes one item. Logs a warning if the inventory refuses it.</summary>
    private void Change(int by)
    {
        try
        {
            // RemoveItem takes a positive amount, so -1 becomes 1 here, while the record below
            // keeps the sign.
            if (by > 0) inventorySystem.Inventory.AddItem(item, by);
            else inventorySystem.Inventory.RemoveItem(item, -by);
            // Runs only if the inventory accepted the change, because a refusal throws before it.
            // Creates a save if there is none yet. Adding an item and removing it again sums to 0,
            // which drops it from the record.
            progress.Change(status => DebugItemGrants.Record(status.Save ??= new Save(), item, by));
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
        {
            Game.Log.Warn(exception.Message);
        }
        // Also runs after a refusal, so the label shows what the inventory really holds.
        Refresh();
    }

    private void Refresh()
    {
        var held = inventorySystem.Inventory.Count(item);
        amount.Text = held > 0 ? $"{held}" : "";
        decrement.Opacity = held > 0 ? 1 : 0;
        decrement.Touchable = held > 0;
    }

    private sealed class Drawing(Item item) : Element("Drawing")
    {
        protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
        {
            // A chess piece is drawn from the picture of its renderer template, fitted into the
            // box without distortion. Other items draw themselves.
            if (item is not ChessPiece piece)
            {
                item.Draw(Game.Content, canvas, box, opacity);
                return;
            }
            var picture = Game.Content.Get<Picture>(piece.RendererTemplate);
            picture.Draw(canvas, box.AspectFit(picture.Box.Size), SKColors.White, opacity);
        }
    }
}
