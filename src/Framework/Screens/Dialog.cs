using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>Paper in a frame over all else, with words and answers. All its texts are keys.</summary>
/// <param name="message">What it says; empty where the title says all.</param>
/// <param name="arguments">Take the places of "{0}", "{1}" and so on in it.</param>
/// <param name="dismissed">The answer when it is left without one: that which changes nothing.</param>
public abstract class Dialog<T>(string message, object[] arguments, T dismissed) : Sheet<T>("Dialog", dismissed)
{
    /// <summary>How large those are who sit on the frame, and how far their feet lie below its edge.</summary>
    private const float GuestSize = 0.56f;
    private const float GuestDepth = 16;

    /// <summary>
    /// How large a pawn is that sits on the frame, and how far its neighbours sit from it. It stands for a child, so it is smaller than the
    /// others.
    /// </summary>
    private const float SmallGuestSize = 0.46f;
    private const float BetweenGuests = 96;

    /// <summary>So much lower is the frame where a friend stands on it.</summary>
    private const float RoomForGuests = 36;

    private const float Air = 60;
    private const float Gap = 22;
    private const float FaceSize = 152;
    private const float RoomForFace = 36;

    /// <summary>A title that does not fit into one line is written smaller, on wider paper.</summary>
    private const float TitleSize = 40;
    private const float LongTitleSize = 34;
    private const float WidePaper = 680;
    private const float RoomForName = 16;

    /// <summary>The widest that fits into a window that is higher than wide.</summary>
    private const float UprightWide = 664;

    private readonly Row answers = new(Gap, "Answers");
    private readonly Column paper = new(Gap, "Paper");
    private readonly Column words = new(Gap, "Words");
    private readonly Label title = new(fontSize: TitleSize) { SmallestSize = LongTitleSize };
    private readonly Label said = MakeWords();

    /// <summary>Takes the place of all words while there is nothing to ask.</summary>
    private readonly Label moment = new(fontSize: TitleSize);

    /// <summary>The room that the words of all answers take.</summary>
    private float needed;

    /// <summary>The bud that waits above the answers, with room for its leaves.</summary>
    private readonly Group bud = new Group("Waiting") { new PrimaryButton(ring: 100) { IsWaiting = true }.At(Anchor.Middle) }.Sized(146, 146);

    public string? Title { get; init; }

    /// <summary>What is said after the message, each in a paragraph of its own, with what takes the place of "{0}" in it.</summary>
    public IReadOnlyList<(string Text, string Name)> MoreParagraphs { get; init; } = [];

    /// <summary>
    /// Small words below the message for those who are asked for help, such as an address or the name of an error. They are shown as they
    /// are, and are no key.
    /// </summary>
    public string? Detail { get; init; }

    /// <summary>Gives other words in place of the message, once that has turned out not to be true. They are shown as they are, too.</summary>
    public Func<string?>? Correction { get; init; }

    /// <summary>The face of the child that it is about, which then lies on the upper edge of the frame.</summary>
    public string? Face { get; init; }

    /// <summary>What this child is called, on the lower edge of its face.</summary>
    public string FaceName { get; init; } = "";

    /// <summary>The pieces that sit on the frame, from left to right.</summary>
    public IReadOnlyList<string> Characters { get; init; } = [];

    /// <summary>How wide the frame is.</summary>
    protected virtual float PaperWide => 640;

    /// <summary>How many answers there is room for beside each other.</summary>
    protected virtual int AnswersInRow => 2;

    /// <summary>Whether something takes its time, for which a bud waits above the answers.</summary>
    public bool IsWaiting { get; set => bud.GameObject.Active = field = value; }

    /// <summary>So long there is nothing to answer yet, in seconds.</summary>
    public double AnswersAfter { get; init; }

    /// <summary>Whether a cross leads out of it, also where none of the answers does.</summary>
    public bool HasCross { get; init; }

    protected override bool CanClose => HasCross;

    /// <summary>Whether the answers can be seen. Without them only the cross leads on.</summary>
    protected bool IsAsking { get => answers.GameObject.Active; set => answers.GameObject.Active = value; }

    /// <summary>Whether it works on what was answered. A question that can't be answered any more would only puzzle whoever waits.</summary>
    protected bool IsAtWork
    {
        get => moment.GameObject.Active;
        set => words.GameObject.Active = !(IsWaiting = moment.GameObject.Active = value);
    }

    /// <summary>All that were added, also those that can't be seen just now.</summary>
    protected IEnumerable<Button> Answers => answers.GameObject.AllBelow<Button>(includeInactive: true);

    /// <summary>What lies between its words and its answers.</summary>
    protected virtual IEnumerable<Element> Middle => [];

    protected override void OnCreated()
    {
        base.OnCreated();
        bud.GameObject.Active = IsWaiting;
        paper.Padded(Air, Air).Add(new Image("frame-message") { Solid = true, IsFree = true }.Fill());
        if (Face is not null)
        {
            paper.Padding = paper.Padding with { Top = Air + RoomForFace + (FaceName.Length > 0 ? RoomForName : 0) };
            paper.Add(new AvatarButton(Face, width: FaceSize) { Caption = FaceName, IsFree = true, Touchable = false }.At(Anchor.Top, 0, -FaceSize / 2 + 8));
        }
        for (var i = 0; i < Characters.Count; i++)
        {
            var guest = new CharacterElement(Characters[i], Characters[i] == "pawn" ? SmallGuestSize : GuestSize).At(Anchor.Top, (i - (Characters.Count - 1) / 2f) * BetweenGuests, GuestDepth);
            guest.IsFree = true;
            paper.Add(guest);
        }
        if (Title is not null) words.Add(title.Localized(Title).Wide(PaperWide - 2 * Air));
        if (message.Length > 0) words.Add(said.Localized(message, arguments).Wide(PaperWide - 2 * Air));
        foreach (var (text, name) in MoreParagraphs) words.Add(MakeWords().Localized(text, name).Wide(PaperWide - 2 * Air));
        if (Detail is not null) words.Add(new Label(Detail, 22) { FontName = "HollowRound-Medium" }.Wide(PaperWide - 2 * Air));
        moment.Localized("Pebblecap.Dialog.AtWork.Message").GameObject.Active = false;
        paper.Holding(words, moment).Holding(Middle).Holding(bud, answers);
        if (HasCross)
        {
            var cross = CreateCloseButton().For(one => one.At(Anchor.TopRight, -30, -30), portrait: one => one.At(Anchor.TopRight, -18, -30));
            cross.IsFree = true;
            paper.Add(cross);
        }
        Page.Add(paper.Wide(PaperWide).At(Anchor.Middle, 0, Characters.Count > 0 || Face is not null ? -RoomForGuests : 0)
            .For(one => one.Scaled(1), portrait: one => one.Scaled(Math.Min(1, UprightWide / PaperWide))));
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (Correction?.Invoke() is { } truth) said.Text = truth;
        // In another language they need other room.
        if (answers.Elements.OfType<Button>().Sum(button => button.MinWidth) != needed) ShareRoom();
        if (Title is null || title.FontSize < TitleSize || title.LineCount < 2) return;
        var wide = Math.Max(PaperWide, WidePaper);
        title.FontSize = LongTitleSize;
        title.Wide(wide - 2 * Air);
        paper.Wide(wide);
    }

    protected override Task AnimateIn()
    {
        foreach (var guest in Page.GameObject.AllBelow<CharacterElement>()) guest.Appear();
        if (AnswersAfter > 0) _ = Run(AnswerLater);
        return base.AnimateIn();
    }

    /// <summary>Answers are equally wide, unless one has too many words for that: then the others leave it what they can.</summary>
    private void ShareRoom()
    {
        var buttons = answers.Elements.OfType<Button>().OrderByDescending(button => button.MinWidth).ToArray();
        var shares = Math.Max(AnswersInRow, buttons.Length);
        var room = PaperWide - 2 * Air - Gap * (shares - 1);
        needed = buttons.Sum(button => button.MinWidth);
        var size = Math.Min(1, room / needed);
        foreach (var button in buttons)
        {
            button.Wide(Math.Max(button.MinWidth * size, room / shares--));
            room -= button.Width;
        }
    }

    private static Label MakeWords() => new(fontSize: 26) { FontName = "HollowRound-Medium" };

    private async Task AnswerLater()
    {
        (answers.Opacity, answers.Touchable) = (0, false);
        await RealSeconds(AnswersAfter);
        answers.Touchable = true;
        await RealTween(0.2, Ease.QuadOut, t => answers.Opacity = t);
    }

    /// <summary>Adds an answer to the right of those that are there.</summary>
    protected Button AddAnswer(string text, Action given, string look = "answer-word")
    {
        var button = MakeAnswer(text, given, look);
        answers.Add(button);
        return button;
    }

    /// <summary>An answer that has another place.</summary>
    protected Button MakeAnswer(string text, Action given, string look = "answer-word") => new Button(look, text: "", clicked: given, name: text)
        .Localized(text).Sized((PaperWide - 2 * Air - Gap * (AnswersInRow - 1)) / AnswersInRow, 78);
}
