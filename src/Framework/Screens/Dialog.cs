using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>A modal dialog with a title, a message and answer buttons. Its texts are localisation keys, except where noted.</summary>
/// <param name="message">Key of the message; empty if the title says everything.</param>
/// <param name="arguments">Replace "{0}", "{1}" and so on in the message.</param>
/// <param name="dismissed">Answer if the dialog is closed without one. Must be the answer that changes nothing.</param>
public abstract class Dialog<T>(string message, object[] arguments, T dismissed) : Sheet<T>("Dialog", dismissed)
{
    /// <summary>Scale of the characters that sit on the frame, and how far their feet reach below its upper edge.</summary>
    private const float CharacterScale = 0.56f;
    private const float FeetDepth = 16;

    /// <summary>
    /// Scale of a pawn on the frame, and the distance between characters. The pawn stands for a child, so it is smaller than the others.
    /// </summary>
    private const float PawnScale = 0.46f;
    private const float CharacterSpacing = 96;

    /// <summary>How much lower the frame is placed when a character or an avatar needs room above it.</summary>
    private const float RoomAboveFrame = 36;

    /// <summary>Smallest distance of the frame from the upper and lower edge of the page, also with a close button on its corner.</summary>
    private const float PageMargin = 12;
    private const float RoomForCloseButton = 24;

    private const float FramePadding = 60;
    private const float Gap = 22;
    private const float AvatarSize = 152;
    private const float RoomForAvatar = 36;

    /// <summary>A title that does not fit into one line gets the smaller font size and a wider frame.</summary>
    private const float TitleSize = 40;
    private const float LongTitleSize = 34;
    private const float WideFrame = 680;
    private const float RoomForName = 16;

    /// <summary>Largest frame width that fits into a portrait window.</summary>
    private const float PortraitWidth = 664;

    private readonly Row answers = new(Gap, "Answers");
    private readonly Column paper = new(Gap, "Paper");
    private readonly Column words = new(Gap, "Words");
    private readonly Label title = new(fontSize: TitleSize) { SmallestSize = LongTitleSize };
    private readonly Label messageLabel = CreateTextLabel();

    /// <summary>Replaces the title and the message while the answer is being processed.</summary>
    private readonly Label progressLabel = new(fontSize: TitleSize);

    /// <summary>Sum of the minimum widths of all answers at their last layout. If it changes, they are laid out again.</summary>
    private float answersWidth;

    /// <summary>Progress indicator above the answers: a <see cref="PrimaryButton"/> that plays its loading animation.</summary>
    private readonly Group progressIndicator = new Group("Waiting") { new PrimaryButton(ring: 100) { IsWaiting = true }.At(Anchor.Middle) }.Sized(146, 146);

    public string? Title { get; init; }

    /// <summary>Paragraphs after the message, each with the value that replaces its "{0}".</summary>
    public IReadOnlyList<(string Text, string Name)> MoreParagraphs { get; init; } = [];

    /// <summary>Small text below the message, such as an address to type or the name of an error. Shown as it is; not a key.</summary>
    public string? Detail { get; init; }

    /// <summary>
    /// Returns a text that replaces the message if the message has turned out to be untrue, else null. Called every frame. Shown as it is;
    /// not a key.
    /// </summary>
    public Func<string?>? Correction { get; init; }

    /// <summary>Avatar of the profile that the dialog is about, shown on the upper edge of the frame.</summary>
    public string? Face { get; init; }

    /// <summary>Name of the profile whose avatar is shown. It appears on the lower edge of the avatar.</summary>
    public string FaceName { get; init; } = "";

    /// <summary>Names of the characters that sit on the frame, from left to right.</summary>
    public IReadOnlyList<string> Characters { get; init; } = [];

    private float Lowering => Characters.Count > 0 || Face is not null ? RoomAboveFrame : 0;

    /// <summary>Width of the frame in canvas units.</summary>
    protected virtual float FrameWidth => 640;

    /// <summary>Number of answers that fit side by side. Fewer answers don't get wider buttons.</summary>
    protected virtual int AnswersInRow => 2;

    /// <summary>Shows or hides the progress indicator above the answers.</summary>
    public bool IsWaiting { get; set => progressIndicator.GameObject.Active = field = value; }

    /// <summary>Seconds until the answers appear.</summary>
    public double AnswersDelay { get; set; }

    /// <summary>Adds a close button, for dialogs that can be left without choosing an answer.</summary>
    public bool HasCloseButton { get; init; }

    protected override bool CanClose => HasCloseButton;

    /// <summary>Whether the answers are visible. While they are hidden, only the close button works.</summary>
    protected bool ShowsAnswers { get => answers.GameObject.Active; set => answers.GameObject.Active = value; }

    /// <summary>
    /// Whether the chosen answer is being processed. Hides the question then: it can't be answered any more and would only confuse a
    /// waiting user.
    /// </summary>
    public bool IsProcessing
    {
        get => progressLabel.GameObject.Active;
        protected set => words.GameObject.Active = !(IsWaiting = progressLabel.GameObject.Active = value);
    }

    /// <summary>All answer buttons that were added, including hidden ones.</summary>
    protected IEnumerable<Button> Answers => answers.GameObject.AllBelow<Button>(includeInactive: true);

    /// <summary>Elements between the message and the answers.</summary>
    protected virtual IEnumerable<Element> ExtraElements => [];

    protected override void OnCreated()
    {
        base.OnCreated();
        progressIndicator.GameObject.Active = IsWaiting;
        paper.Padded(FramePadding, FramePadding).Add(new Image("frame-message") { Solid = true, IsFree = true }.Fill());
        if (Face is not null)
        {
            paper.Padding = paper.Padding with { Top = FramePadding + RoomForAvatar + (FaceName.Length > 0 ? RoomForName : 0) };
            // Solid, because a tap on the avatar is not a tap outside the dialog.
            paper.Add(new Group("Avatar") { IsFree = true, Solid = true }.Sized(AvatarSize, AvatarSize).At(Anchor.Top, 0, -AvatarSize / 2 + 8)
                .Holding(new AvatarButton(Face, width: AvatarSize) { Caption = FaceName, Touchable = false }.At(Anchor.Top)));
        }
        for (var i = 0; i < Characters.Count; i++)
        {
            var character = new CharacterElement(Characters[i], Characters[i] == "pawn" ? PawnScale : CharacterScale)
                .At(Anchor.Top, (i - (Characters.Count - 1) / 2f) * CharacterSpacing, FeetDepth);
            character.IsFree = true;
            paper.Add(character);
        }
        if (Title is not null) words.Add(title.Localized(Title).Wide(FrameWidth - 2 * FramePadding));
        if (message.Length > 0) words.Add(messageLabel.Localized(message, arguments).Wide(FrameWidth - 2 * FramePadding));
        foreach (var (text, name) in MoreParagraphs) words.Add(CreateTextLabel().Localized(text, name).Wide(FrameWidth - 2 * FramePadding));
        if (Detail is not null) words.Add(new Label(Detail, 22) { UsesTextFont = true }.Wide(FrameWidth - 2 * FramePadding));
        progressLabel.Localized("Pebblecap.Dialog.AtWork.Message").GameObject.Active = false;
        paper.Holding(words, progressLabel).Holding(ExtraElements).Holding(progressIndicator, answers);
        if (HasCloseButton)
        {
            var closeButton = CreateCloseButton().For(one => one.At(Anchor.TopRight, -30, -30), portrait: one => one.At(Anchor.TopRight, -18, -30));
            closeButton.IsFree = true;
            paper.Add(closeButton);
        }
        Page.Add(paper.Wide(FrameWidth).At(Anchor.Middle, 0, -Lowering));
        Fit();
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        Fit();
        if (Correction?.Invoke() is { } correction) messageLabel.Text = correction;
        // Another language needs other button widths.
        if (answers.Elements.OfType<Button>().Sum(button => button.MinWidth) != answersWidth) SizeAnswers();
        if (Title is null || title.FontSize < TitleSize || title.LineCount < 2) return;
        var wide = Math.Max(FrameWidth, WideFrame);
        title.FontSize = LongTitleSize;
        title.Wide(wide - 2 * FramePadding);
        paper.Wide(wide);
    }

    protected override Task AnimateIn()
    {
        foreach (var character in Page.GameObject.AllBelow<CharacterElement>()) character.Appear();
        if (AnswersDelay > 0) _ = Run(ShowAnswersLater);
        return base.AnimateIn();
    }

    /// <summary>Shrinks the frame if it is too wide for a portrait window or too high for the page.</summary>
    private void Fit()
    {
        var scale = Canvas?.Shape == ScreenShape.Portrait ? PortraitWidth / FrameWidth : 1;
        if (paper.Height > 0) scale = Math.Min(scale, (Page.Height - 2 * (Lowering + PageMargin + (HasCloseButton ? RoomForCloseButton : 0))) / paper.Height);
        paper.Scaled(Math.Min(1, scale));
    }

    /// <summary>Makes all answers equally wide. If a text needs more room than that, the other answers share the rest.</summary>
    private void SizeAnswers()
    {
        var buttons = answers.Elements.OfType<Button>().OrderByDescending(button => button.MinWidth).ToArray();
        var shares = Math.Max(AnswersInRow, buttons.Length);
        var room = FrameWidth - 2 * FramePadding - Gap * (shares - 1);
        answersWidth = buttons.Sum(button => button.MinWidth);
        var size = Math.Min(1, room / answersWidth);
        foreach (var button in buttons)
        {
            button.Wide(Math.Max(button.MinWidth * size, room / shares--));
            room -= button.Width;
        }
    }

    private static Label CreateTextLabel() => new(fontSize: 26) { UsesTextFont = true };

    private async Task ShowAnswersLater()
    {
        (answers.Opacity, answers.Touchable) = (0, false);
        await RealSeconds(AnswersDelay);
        answers.Touchable = true;
        await RealTween(0.2, Ease.QuadOut, t => answers.Opacity = t);
    }

    /// <summary>Adds an answer button to the right of the existing ones.</summary>
    protected Button AddAnswer(string text, Action given, string look = "answer-word")
    {
        var button = MakeAnswer(text, given, look);
        answers.Add(button);
        return button;
    }

    /// <summary>Creates an answer button without adding it, for dialogs that place it elsewhere.</summary>
    protected Button MakeAnswer(string text, Action given, string look = "answer-word") =>
        new Button(look, text: "", clicked: given, name: text) { IsDefault = look == "answer-gold" }
            .Localized(text).Sized((FrameWidth - 2 * FramePadding - Gap * (AnswersInRow - 1)) / AnswersInRow, 78);
}
