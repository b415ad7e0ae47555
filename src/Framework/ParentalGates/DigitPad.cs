using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Buttons for the digits 0 to 9. The digit keys of the keyboard work as well.</summary>
public sealed class DigitPad : Element
{
    private readonly Button[] keys;

    /// <param name="pressed">Called with the digit.</param>
    /// <param name="keyWidth">Width of a button.</param>
    /// <param name="gap">Horizontal distance between two buttons.</param>
    public DigitPad(Action<int> pressed, float keyWidth = 94, float gap = 10) : base("Digits")
    {
        KeySize = new Vector2(keyWidth, 78);
        Spacing = new Vector2(keyWidth + gap, 90);
        keys = [.. Enumerable.Range(0, 10).Select(digit => new Button("answer-word", text: $"{digit}", clicked: () => Press(digit)) { FontSize = 36 })];
        for (var digit = 0; digit < keys.Length; digit++)
        {
            var own = digit;
            var (column, row) = digit == 0 ? (1, 3) : ((digit - 1) % 3, (digit - 1) / 3);
            this.Holding(keys[digit].Sized(KeySize.X, KeySize.Y).At(Anchor.TopLeft, column * Spacing.X, row * Spacing.Y));
            GameObject.Add(new KeyHandler(Key.Digit0 + digit, () => Press(own)));
        }

        void Press(int digit)
        {
            if (Touchable) pressed(digit);
        }
    }

    private Vector2 KeySize { get; }

    /// <summary>Distance from the origin of a button to that of the next one, in each direction.</summary>
    private Vector2 Spacing { get; }

    /// <summary>Makes the buttons hop one after the other, to show that the user can type now.</summary>
    public Routine Invite() => Run(async () =>
    {
        foreach (var key in keys)
        {
            _ = key.Hop(6);
            await RealSeconds(0.05);
        }
    });

    protected override Vector2 Measure(float? width) => Spacing * new Vector2(2, 3) + KeySize;
}
