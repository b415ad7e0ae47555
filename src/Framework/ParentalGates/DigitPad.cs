using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Ten keys with a digit each. The keyboard works as well.</summary>
public sealed class DigitPad : Element
{
    private readonly Button[] keys;

    /// <param name="pressed">Gets the digit.</param>
    /// <param name="keyWidth">The width of a key.</param>
    /// <param name="gap">The room beside it.</param>
    public DigitPad(Action<int> pressed, float keyWidth = 94, float gap = 10) : base("Digits")
    {
        KeySize = new Vector2(keyWidth, 78);
        Apart = new Vector2(keyWidth + gap, 90);
        keys = [.. Enumerable.Range(0, 10).Select(digit => new Button("answer-word", text: $"{digit}", clicked: () => Press(digit)) { FontSize = 36 })];
        for (var digit = 0; digit < keys.Length; digit++)
        {
            var own = digit;
            var (column, row) = digit == 0 ? (1, 3) : ((digit - 1) % 3, (digit - 1) / 3);
            this.Holding(keys[digit].Sized(KeySize.X, KeySize.Y).At(Anchor.TopLeft, column * Apart.X, row * Apart.Y));
            GameObject.Add(new KeyHandler(Key.Digit0 + digit, () => Press(own)));
        }

        void Press(int digit)
        {
            if (Touchable) pressed(digit);
        }
    }

    private Vector2 KeySize { get; }

    /// <summary>From one key to the next.</summary>
    private Vector2 Apart { get; }

    /// <summary>The keys hop one after the other: it is the turn of who plays.</summary>
    public Routine Invite() => Run(async () =>
    {
        foreach (var key in keys)
        {
            _ = key.Hop(6);
            await RealSeconds(0.05);
        }
    });

    protected override Vector2 Measure(float? width) => Apart * new Vector2(2, 3) + KeySize;
}
