using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows a rival who wants to play a match: his figure, his name, and how good he is at what.</summary>
public sealed class ChallengerViewer : InventoryItemTypeViewer
{
    /// <summary>Measured by the boards.</summary>
    private const float CharacterSize = 3;

    private readonly Group characterRoot = new Group("Character").Sized(0, 0).At(Anchor.Middle, 0, -50);
    private readonly Tag text = new Tag("", 32, "paper").At(Anchor.Middle, 0, -112);
    private readonly Slider[] stats;

    /// <param name="itemType">The kind of items that are challengers.</param>
    /// <param name="statCount">How many things they can be good at.</param>
    public ChallengerViewer(ItemType itemType, int statCount) : base(itemType)
    {
        stats = [.. Enumerable.Range(0, statCount).Select(number => new Slider(name: $"stat-{number}") { Touchable = false }.Wide(240))];
        this.Holding(new Image("pad-rival-moves").Sized(296, 89).At(Anchor.Middle, 0, -50), characterRoot, text,
            new Column(0).Holding(stats).At(Anchor.Bottom));
        text.Thing.Active = false;
    }

    protected override void Show(Item? item)
    {
        StopRoutines();
        characterRoot.Thing.ClearChildren();
        text.Thing.Active = item is not null;
        if (item is not Challenger challenger) return;
        text.Text = challenger.Label;
        if (challenger.ItemTemplate?.Invoke() is { } character)
        {
            character.Scale = new Vector2(CharacterSize * Units.PixelsPerUnit);
            characterRoot.Add(character);
            Bump(characterRoot);
        }
        if (IsActive) _ = Run(() => All(stats.Zip(challenger.Stats, Move)));
    }

    private static async Task Move(Slider slider, float to)
    {
        var from = slider.Value;
        await RealTween(0.5, Ease.QuadIn, t => slider.SetQuietly(from + (to - from) * t));
    }
}
