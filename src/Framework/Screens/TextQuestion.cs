namespace Pawnhollow.Framework;

/// <summary>Asks for a word, such as a name. The answer is null when nobody gave one.</summary>
public sealed class TextQuestion(string message, params object[] arguments) : Dialog<string?>(message, arguments, null)
{
    private readonly TextField entry = new(name: "answer");
    private Button? yes;

    /// <summary>What stands there at first.</summary>
    public string Text { get => entry.Value; init => entry.SetQuietly(value); }

    public int CharacterLimit { get => entry.CharacterLimit; init => entry.CharacterLimit = value; }

    /// <summary>Whether a word is good enough; until then there is no yes.</summary>
    public Func<string, bool> IsGood { get; init; } = text => text.Trim().Length > 0;

    public string Yes { get; init; } = "Pebblecap.Ok";

    public string No { get; init; } = "Pebblecap.Cancel";

    protected override bool MayLeave => true;

    protected override IEnumerable<Element> Middle => [entry.Sized(400, 72)];

    protected override void Created()
    {
        base.Created();
        AddAnswer(No, Close);
        yes = AddAnswer(Yes, () => Give(entry.Value.Trim()), "answer-gold");
        yes.Locked = !IsGood(entry.Value);
        entry.Changed += text => yes.Locked = !IsGood(text);
    }

    protected override Task Come()
    {
        entry.Select();
        return base.Come();
    }
}
