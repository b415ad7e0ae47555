/*
 * Shows one option in a closed control and, on activation, builds a list of all options as a
 * separate group on the canvas. Choosing a line, clicking outside, pressing Escape or disabling
 * the control ends in Close, which destroys that group. Each opening builds the list anew from the
 * current options and value.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Shows the selected option and opens a list of all. <see cref="ValueControl{T}.Value"/> is the index of the selected one.
/// </summary>
public sealed class DropDown : ValueControl<int>
{
    private const float Side = 24;
    private const float Arrow = 66;
    internal const float LineHeight = 56;
    internal const float FontSize = 28;
    private const int MaxLines = 6;

    private readonly TextLayout words;
    private IReadOnlyList<string> options = [];
    private Group? list;

    /// <param name="chosen">Index of the option selected at first.</param>
    /// <param name="changed">Called on every change. It can't be removed.</param>
    /// <param name="name">Object name, for code and tests.</param>
    public DropDown(IReadOnlyList<string> options, int chosen = 0, Action<int>? changed = null, string? name = null)
        : base(chosen, changed, name)
    {
        words = new TextLayout(() => Game) { UsesTextFont = true, FontSize = FontSize };
        Options = options;
    }

    public IReadOnlyList<string> Options
    {
        get => options;
        set
        {
            options = value;
            InvalidateLayout();
        }
    }

    /// <summary>The selected option; null if there is none.</summary>
    public string? Chosen => Value >= 0 && Value < options.Count ? options[Value] : null;

    /// <summary>
    /// Also turns false if the list was destroyed without Close, such as together with its canvas.
    /// </summary>
    public bool IsOpen => list is { IsAlive: true };

    public void Close()
    {
        if (!IsOpen) return;
        list!.GameObject.Destroy();
        list = null;
        if (IsActive) Game.Input.Focus.Control = this;
    }

    protected override void OnDisabled() => Close();

    protected override void OnActivated()
    {
        if (IsOpen || options.Count == 0 || Canvas is not { } canvas) return;
        var lines = new Column(0).Aligned(Anchor.Top);
        for (var i = 0; i < options.Count; i++)
        {
            // The lambda needs its own copy: all lambdas share the loop's i, which equals
            // options.Count after the loop.
            var place = i;
            lines.Add(new DropDownItem(options[i], i == Value, () => Choose(place)).FillWidth());
        }
        // The 32 units are the scroll area's upper and lower margins, 13 and 19. Ten options give
        // 6 * 56 + 32 = 368, and the rest scrolls.
        var height = Math.Min(options.Count, MaxLines) * LineHeight + 32;
        var box = Box;
        // Box has y downwards but ToScreen expects it upwards, hence the minus. The way through
        // window pixels yields the lower left corner in canvas units, wherever the control is
        // nested.
        var corner = canvas.FromScreen(canvas, canvas.ToScreen(this, new Vector2(box.Left, -box.Bottom)));
        var top = corner.Y - 8;
        // Open the list upwards if there is no space below.
        if (top - height < -canvas.Size.Y / 2) top = corner.Y + Size.Y + 8 + height;
        var paper = new Image("drop-down-list") { Solid = true }.At(Anchor.Middle).Sized(Size.X, height);
        paper.Pivot = Anchor.TopLeft;
        paper.AnchoredPosition = new Vector2(corner.X, top);
        var area = new ScrollArea(lines, bar: options.Count > MaxLines) { IsOnPaper = true }.Fill(14, 13, 14, 19);
        paper.Add(area);
        var outside = new TouchArea();
        outside.Clicked += _ => Close();
        list = new Group(GameObject.Name + " list") { paper }.With(outside, new KeyHandler(Key.Escape, Close));
        canvas.Add(list);
        // Lays out the new lines at once, because Show needs their positions.
        canvas.Layout();
        if (lines.Elements.ElementAtOrDefault(Value) is { } chosen) area.Show(chosen);
    }

    protected override Vector2 Measure(float? width)
    {
        var widest = options.Count == 0 ? 0 : options.Max(option => TextBlock.WidthOf(option, words.Style));
        return new Vector2(width ?? Math.Max(160, Side + widest + Arrow), Game.Theme.Get("drop-down").Box.Height);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        DrawBackground(canvas, box, "drop-down", opacity);
        // Clipping follows the background, so only a long text is cut off before the arrow.
        canvas.ClipRect(new SKRect(box.Left, box.Top, box.Right - Arrow, box.Bottom));
        words.Text = Chosen ?? "";
        var room = new SKRect(box.Left + Side, box.Top + 3 * PressDepth, box.Right - Arrow, box.Bottom + 3 * PressDepth);
        words.GetBlock().Draw(canvas, room, TextAlign.Left, IsLocked ? opacity * 0.6f : opacity);
    }

    private void Choose(int place)
    {
        // Closing first removes the list and returns the focus before the value changes.
        Close();
        Value = place;
    }
}
