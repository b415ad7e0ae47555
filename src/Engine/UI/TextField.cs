using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A text input with one or many lines. Code can change the text even while the field is locked.</summary>
public sealed class TextField : ValueControl<string>
{
    private const float UsualWidth = 320;
    private const float Side = 24;
    private const float CaretWidth = 8;
    private const float Above = 18;
    private const double Blink = 0.5;

    private readonly TextLayout words;
    private TextFieldLayout? layout;
    private int caret;
    private int anchor;
    private Vector2 shift;
    private double movedAt;

    /// <summary>The last pressed key. The system reports its text separately, right after it.</summary>
    private Key typedKey;

    /// <param name="text">The initial text.</param>
    /// <param name="hint">Placeholder, shown while the field is empty and not focused.</param>
    /// <param name="changed">Called on every change. It can't be removed.</param>
    /// <param name="name">Object name, for code and tests; by default the placeholder.</param>
    public TextField(string text = "", string hint = "", Action<string>? changed = null, string? name = null)
        : base(text, changed, name ?? (hint.Length > 0 ? hint : null))
    {
        words = new TextLayout(() => Game) { UsesTextFont = true, FontSize = 28 };
        Hint = hint;
        caret = anchor = text.Length;
        TouchArea.Pressed += touch => Point(touch, isSelecting: false);
        TouchArea.DragBegan += touch => Point(touch, isSelecting: true);
        TouchArea.Dragged += touch => Point(touch, isSelecting: true);
    }

    public string Hint { get; set; }

    /// <summary>Maximum length in UTF-16 units; 0 for no limit.</summary>
    public int CharacterLimit { get; set; }

    /// <summary>Whether the field has several lines. Enter then starts a new line.</summary>
    public bool IsLong { get; init; }

    /// <summary>Filter for typed characters; null accepts all.</summary>
    public Func<char, bool>? Accepts { get; set; }

    /// <summary>Whether taps and arrow keys leave the caret at the end. For a field whose text is shown elsewhere, without the caret.</summary>
    public bool KeepsCaretAtEnd { get; init; }

    /// <summary>
    /// Whether a digit key always types its digit. Otherwise it types a sign with Shift, and on a French keyboard without Shift.
    /// </summary>
    public bool PrefersDigits { get; init; }

    /// <summary>Marks the text as invalid.</summary>
    public bool IsInvalid { get; set; }

    /// <summary>Whether the user has edited the text.</summary>
    public bool WasEdited { get; private set; }

    public float FontSize { get => words.FontSize; set => words.FontSize = value; }

    /// <summary>Whether a single line is centred, as long as it fits.</summary>
    public bool IsCentred { get; init; }

    public bool IsFocused => Game.Input.Focus.Control == this;

    /// <summary>Raised when the field loses the focus, also by Enter.</summary>
    public event Action<string>? Ended;

    internal override bool WantsText => IsUsable;

    private TextFieldLayout Lines
    {
        get
        {
            var room = IsLong ? Size.X - 2 * Side : float.PositiveInfinity;
            return layout?.Fits(Value, words.Style, room) == true ? layout : layout = new TextFieldLayout(Value, words.Style, room);
        }
    }

    /// <summary>Left margin that centres the text.</summary>
    private float Indent => IsCentred && !IsLong ? Math.Max(0, (Size.X - 2 * Side - Lines.Wide) / 2) : 0;

    /// <summary>Centre of the first line without scrolling, measured from the upper edge.</summary>
    private float FirstLine => IsLong ? Above + Lines.High / 2 : Size.Y / 2;

    private (int Start, int End) Selection => (Math.Min(caret, anchor), Math.Max(caret, anchor));

    /// <summary>Focuses the field and selects all of its text.</summary>
    public void Select()
    {
        Game.Input.Focus.Control = this;
        (anchor, caret) = (0, Value.Length);
    }

    /// <summary>Focuses the field again and keeps caret and selection, so that the user can continue typing.</summary>
    public void RestoreFocus()
    {
        var (from, to) = (anchor, caret);
        Game.Input.Focus.Control = this;
        (anchor, caret) = (from, to);
    }

    internal override void TakeFocus()
    {
        movedAt = Game.Clock.RealTime;
        // Don't select a long text: the next key would replace all of it.
        if (!IsLong) (anchor, caret) = (0, Value.Length);
    }

    internal override void LoseFocus()
    {
        base.LoseFocus();
        Ended.Raise(Value);
    }

    internal void Type(string text)
    {
        if (!IsUsable) return;
        if (PrefersDigits && typedKey is >= Key.Digit0 and <= Key.Digit9) text = $"{(char)typedKey}";
        typedKey = Key.None;
        var accepted =
            string.Concat(text.Where(character => (!char.IsControl(character) || IsLong && character == '\n') && (Accepts?.Invoke(character) ?? true)));
        var (start, end) = Selection;
        if (CharacterLimit > 0) accepted = Fit(accepted, CharacterLimit - (Value.Length - (end - start)));
        if (accepted.Length > 0) Replace(start, end, accepted);
    }

    /// <summary>Handles an editing key. Returns false if the field has no use for it.</summary>
    internal bool Take(Key key)
    {
        typedKey = key;
        var input = Game.Input;
        var isShift = IsHeld(Key.LeftShift, Key.RightShift);
        // Ignores Ctrl while AltGr is held. Windows reports both keys for AltGr, and some layouts type "á" with AltGr+A.
        var isCommand = !IsHeld(Key.RightAlt) && IsHeld(Key.LeftControl, Key.RightControl, Key.LeftCommand, Key.RightCommand);
        var (start, end) = Selection;
        if (key is Key.Left or Key.Right && Lines.IsFromRight(caret)) key = key == Key.Left ? Key.Right : Key.Left;
        switch (key)
        {
            case Key.Left:
                Move(start < end && !isShift ? start : isCommand ? WordBefore(caret) : Lines.Before(caret), isShift);
                return true;
            case Key.Right:
                Move(start < end && !isShift ? end : isCommand ? WordAfter(caret) : Lines.After(caret), isShift);
                return true;
            case Key.Up or Key.Down when IsLong:
                var (line, x) = Lines.PlaceOf(caret);
                line += key == Key.Up ? -1 : 1;
                Move(line < 0 ? 0 : line == Lines.Count ? Value.Length : Lines.At(line, x), isShift);
                return true;
            case Key.Home or Key.End when isCommand:
                Move(key == Key.Home ? 0 : Value.Length, isShift);
                return true;
            case Key.Home or Key.Up or Key.End or Key.Down:
                // A line that is read from right to left begins at its right end.
                var isToRight = (key is Key.End or Key.Down) != Lines.IsFromRight(caret);
                Move(Lines.At(Lines.PlaceOf(caret).Line, isToRight ? float.PositiveInfinity : float.NegativeInfinity), isShift);
                return true;
            case Key.Backspace:
                Replace(start < end ? start : isCommand ? WordBefore(caret) : Lines.Before(caret), end, "");
                return true;
            case Key.Delete:
                Replace(start, start < end ? end : Lines.After(caret), "");
                return true;
            case Key.Enter or Key.PadEnter when IsLong && !isCommand:
                Type("\n");
                return true;
            case Key.Enter or Key.PadEnter:
                // Ignore the repeats of a held key. The next page may have focused its own field.
                if (input.WasPressed(key)) input.Focus.Control = null;
                return true;
            case Key.A when isCommand:
                (anchor, caret) = (0, Value.Length);
                return true;
            case Key.C or Key.X when isCommand:
                if (start == end) return true;
                input.Clipboard.Text = Value[start..end];
                if (key == Key.X) Replace(start, end, "");
                return true;
            case Key.V when isCommand:
                // Replace the tabs between the cells of a spreadsheet by spaces, and in a single line also the line breaks. Otherwise, first name and
                // surname would become one word.
                Type(IsLong ? input.Clipboard.Text.Replace('\t', ' ')
                    : string.Join(' ', input.Clipboard.Text.Split(['\t', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries)));
                return true;
            default:
                // Letter keys are also reported as typed text. Handle them here, so that they don't trigger shortcuts.
                return key is >= Key.Space and < Key.Delete && !isCommand;
        }

        bool IsHeld(params ReadOnlySpan<Key> keys)
        {
            foreach (var one in keys)
            {
                if (input.IsHeld(one)) return true;
            }
            return false;
        }
    }

    protected override void OnActivated()
    {
    }

    protected override string Limit(string value) => value ?? "";

    protected override void OnValueChanged() => (caret, anchor) = (Math.Min(caret, Value.Length), Math.Min(anchor, Value.Length));

    protected override Vector2 Measure(float? width) => new(width ?? UsualWidth, Game.Theme.Get("field").Box.Height);

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var isFocused = IsFocused;
        Picture($"{(IsLong ? "words" : "field")}-{(IsLocked ? "locked" : IsInvalid ? "wrong" : isFocused ? "focused" : "rest")}", box, opacity);
        var inside = new SKRect(box.Left + Side, box.Top, box.Right - Side, box.Bottom);
        canvas.ClipRect(new SKRect(inside.Left - 4, inside.Top + (IsLong ? 8 : 0), inside.Right + CaretWidth, inside.Bottom - (IsLong ? 4 : 0)));
        if (Value.Length == 0 && !isFocused)
        {
            words.Text = Hint;
            words.GetBlock().Draw(canvas, IsLong ? SKRect.Create(inside.Left, inside.Top + Above, inside.Width, Lines.High) : inside, TextAlign.Left,
                opacity * 0.55f);
            return;
        }
        var (line, caretAt) = Lines.PlaceOf(caret);
        if (isFocused) Scroll(line, caretAt, inside);
        else shift = Vector2.Zero;
        var (left, middle) = (inside.Left + Indent - shift.X, inside.Top + FirstLine - shift.Y);
        var (start, end) = Selection;
        for (var i = 0; isFocused && i < Lines.Count; i++)
        {
            if (Lines.GetSelectedRange(i, start, end) is var (from, to))
                Picture("field-marked", new SKRect(left + from - 2, MiddleOf(i) - 20, left + to + 2, MiddleOf(i) + 20), opacity);
        }
        Lines.Draw(canvas, left, middle - Lines.High / 2, IsLocked ? opacity * 0.6f : opacity);
        if (isFocused && start == end && (Game.Clock.RealTime - movedAt) % (2 * Blink) < Blink)
            Picture("field-caret", SKRect.Create(left + caretAt - CaretWidth / 2, MiddleOf(line) - 20, CaretWidth, 40), opacity);

        float MiddleOf(int number) => middle + number * Lines.High;

        void Picture(string name, SKRect at, float strength) => Game.Theme[name].Draw(canvas, at, strength);
    }

    /// <summary>Scrolls as little as possible to keep the caret visible.</summary>
    private void Scroll(int line, float caretAt, SKRect inside)
    {
        if (IsLong)
        {
            var (top, room) = (line * Lines.High, inside.Height - 2 * Above);
            shift.Y = Math.Clamp(Math.Clamp(shift.Y, top + Lines.High - room, top), 0, Math.Max(0, Lines.Count * Lines.High - room));
            return;
        }
        shift.X = Math.Clamp(Math.Clamp(shift.X, caretAt - inside.Width, caretAt), 0, Math.Max(0, Lines.Wide - inside.Width));
    }

    /// <summary>
    /// Returns as many whole characters as fit into <paramref name="room"/> UTF-16 units. Some characters need many, such as the emoji of a
    /// family.
    /// </summary>
    private static string Fit(string text, int room)
    {
        var end = 0;
        while (end < text.Length && StringInfo.GetNextTextElementLength(text, end) is var next && end + next <= room) end += next;
        return text[..end];
    }

    private int WordBefore(int at)
    {
        while (at > 0 && char.IsWhiteSpace(Value[at - 1])) at--;
        return StartOfWord(at);
    }

    private int WordAfter(int at)
    {
        at = EndOfWord(at);
        while (at < Value.Length && char.IsWhiteSpace(Value[at])) at++;
        return at;
    }

    private int StartOfWord(int at)
    {
        while (at > 0 && !char.IsWhiteSpace(Value[at - 1])) at--;
        return at;
    }

    private int EndOfWord(int at)
    {
        while (at < Value.Length && !char.IsWhiteSpace(Value[at])) at++;
        return at;
    }

    private void Replace(int start, int end, string text)
    {
        if (start == end && text.Length == 0) return;
        var changed = Value[..start] + text + Value[end..];
        caret = anchor = start + text.Length;
        movedAt = Game.Clock.RealTime;
        WasEdited = true;
        Value = changed;
    }

    private void Move(int to, bool isSelecting)
    {
        caret = KeepsCaretAtEnd ? Value.Length : to;
        if (!isSelecting || KeepsCaretAtEnd) anchor = caret;
        movedAt = Game.Clock.RealTime;
    }

    private void Point(Touch touch, bool isSelecting)
    {
        if (!IsUsable) return;
        var isDoubleClick = touch.Clicks == 2 && !KeepsCaretAtEnd;
        if (isDoubleClick && !IsLong)
        {
            (anchor, caret) = (0, Value.Length);
            return;
        }
        var point = FromScreen(touch.Position);
        var below = -point.Y - Box.Top - FirstLine + shift.Y;
        var line = (int)MathF.Round(below / Lines.High);
        Move(Lines.At(line, point.X - Box.Left - Side - Indent + shift.X), isSelecting);
        // In a long text, select only the word: the next key would replace the whole letter.
        if (isDoubleClick) (anchor, caret) = (StartOfWord(caret), EndOfWord(caret));
    }
}
