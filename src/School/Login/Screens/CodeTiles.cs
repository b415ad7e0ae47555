namespace Pawnhollow.School;

/// <summary>Shows the characters of a code, each on its own tile.</summary>
/// <param name="count">Number of tiles.</param>
public sealed class CodeTiles(int count) : Element("Places")
{
    private const float Gap = 16;
    private const float Wide = 114;
    private const float High = 134;

    private readonly List<(Image Ground, Label Letter)> places = [];

    /// <summary>The characters. Those without a tile are not shown.</summary>
    public string Text
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = "";

    /// <summary>Whether dots are shown in place of the characters.</summary>
    public bool IsHidden
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>Whether a golden ring marks the tile of the next character.</summary>
    public bool HasCursor { get; init; }

    public bool IsWrong
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        for (var i = 0; i < count; i++)
        {
            var (ground, letter) = (new Image { Touchable = false }, new Label(fontSize: 84) { Touchable = false });
            places.Add((ground, letter));
            this.Holding(ground.Sized(Wide, High).At(Anchor.TopLeft, i * (Wide + Gap)).Holding(letter.At(Anchor.Middle, 0, 4)));
        }
        Refresh();
    }

    protected override System.Numerics.Vector2 Measure(float? width) => new(count * (Wide + Gap) - Gap, High);

    private void Refresh()
    {
        for (var i = 0; i < places.Count; i++)
        {
            var (ground, letter) = places[i];
            var before = letter.Text;
            letter.Text = i >= Text.Length ? "" : IsHidden ? "•" : Text[i..(i + 1)];
            var state = letter.Text.Length > 0 ? IsWrong ? "wrong" : "full" : HasCursor && i == Text.Length ? "now" : "empty";
            ground.Picture = Game.Content.Get<Picture>($"interface/school#code-place-{state}");
            if (before.Length == 0 && letter.Text.Length > 0) _ = letter.Hop(-8);
        }
    }
}
