using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>Paper in a frame over all else, with words and answers. All its texts are keys.</summary>
/// <param name="message">What it says.</param>
/// <param name="arguments">Take the places of "{0}", "{1}" and so on in it.</param>
/// <param name="dismissed">The answer of whoever leaves it without one: that which changes nothing.</param>
public abstract class Dialog<T>(string message, object[] arguments, T dismissed) : Sheet<T>("Dialog", dismissed)
{
    private const float PaperWidth = 640;
    private const float Air = 60;
    private const float Gap = 22;
    private const float FaceSize = 152;
    private const float RoomForFace = 36;

    private readonly Row answers = new(Gap, "Answers");

    /// <summary>With room for its leaves.</summary>
    private readonly Group bud = new Group("Waiting") { new Flower(ring: 124) { IsBud = true }.At(Anchor.Middle) }.Sized(180, 180);

    public string? Title { get; init; }

    /// <summary>The face of the child that it is about, which then lies on the upper edge of the frame.</summary>
    public string? Face { get; init; }

    /// <summary>Whether something takes its time, for which a bud waits above the answers.</summary>
    public bool IsWaiting { get; set => bud.Thing.Active = field = value; }

    /// <summary>Whether a cross leads out of it, also where none of the answers does.</summary>
    public bool HasCross { get; init; }

    protected override bool MayLeave => HasCross;

    /// <summary>Whether the answers can be seen. Without them only the cross leads on.</summary>
    protected bool IsAsking { get => answers.Thing.Active; set => answers.Thing.Active = value; }

    /// <summary>What lies between its words and its answers.</summary>
    protected virtual IEnumerable<Element> Middle => [];

    protected override void Created()
    {
        base.Created();
        bud.Thing.Active = IsWaiting;
        var paper = new Column(Gap, "Paper") { new Image("frame-message") { Solid = true, IsFree = true }.Fill() }.Padded(Air, Air);
        if (Face is not null)
        {
            paper.Padding = paper.Padding with { Top = Air + RoomForFace };
            paper.Add(new FaceButton(Face, width: FaceSize) { IsFree = true, Touchable = false }.At(Anchor.Top, 0, -FaceSize / 2 + 8));
        }
        if (Title is not null) paper.Add(new Label(fontSize: 40) { SmallestSize = 34 }.Says(Title).Wide(PaperWidth - 2 * Air));
        paper.Add(new Label(fontSize: 26) { FontName = "HollowRound-Medium" }.Says(message, arguments).Wide(PaperWidth - 2 * Air));
        paper.Holding(Middle).Holding(bud, answers);
        if (HasCross)
        {
            var cross = MakeCross().At(Anchor.TopRight, -30, -30);
            cross.IsFree = true;
            paper.Add(cross);
        }
        Page.Add(paper.Wide(PaperWidth).At(Anchor.Middle));
    }

    /// <summary>Adds an answer to the right of those that are there.</summary>
    protected Button AddAnswer(string text, Action given, string look = "answer-word")
    {
        var button = new Button(look, text: "", clicked: given, name: text).Says(text).Sized((PaperWidth - 2 * Air - Gap) / 2, 78);
        answers.Add(button);
        return button;
    }
}
