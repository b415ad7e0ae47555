using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The look of the user interface: typefaces and colours, which the game sets at the start, and the cached pictures of controls and icons.
/// </summary>
public sealed class Theme
{
    /// <summary>Replaces a bold typeface that is missing, and supplies the characters that another one lacks.</summary>
    internal const string FallbackFont = "OpenSans-Bold";

    /// <summary>Like <see cref="FallbackFont"/>, for all other typefaces.</summary>
    internal const string FallbackTextFont = "OpenSans-SemiBold";

    /// <summary>Part of the names of controls with a light background. Their text and icons are dark.</summary>
    internal const string LightControls = "gold";

    /// <summary>Drawing with a group for each control and state, such as "button-pressed".</summary>
    private const string Controls = "interface/kit";

    /// <summary>Drawing with a group for each icon, such as "close", and a dark variant, "close-ink".</summary>
    private const string Icons = "interface/icons";

    private readonly Catalogue content;
    private readonly PictureRenderer pictureRenderer;
    private readonly Dictionary<string, Picture> pictures = [];
    private readonly Dictionary<(string Look, ControlState State), Picture?> states = [];
    private readonly Dictionary<(string Name, bool IsInk), Picture> signs = [];

    internal Theme(Catalogue content, PictureRenderer pictureRenderer) => (this.content, this.pictureRenderer) = (content, pictureRenderer);

    /// <summary>File name of the typeface of labels and buttons.</summary>
    public string Font { get; set; } = FallbackFont;

    /// <summary>File name of the lighter typeface, for longer text, input fields and lists.</summary>
    public string TextFont { get; set; } = FallbackTextFont;

    /// <summary>Colour of text on light backgrounds, and of all text without a colour of its own.</summary>
    public SKColor DarkTextColour { get; set; } = SKColors.Black;

    /// <summary>Colour of text on dark buttons.</summary>
    public SKColor LightTextColour { get; set; } = SKColors.White;

    /// <summary>Colour of a <see cref="DimLayer"/> without a colour of its own.</summary>
    public SKColor DimLayerColour { get; set; } = SKColors.White.WithAlpha(128);

    /// <summary>Returns a picture by its name in the drawing of the controls, or by its path if it is in another file.</summary>
    public Picture this[string name]
    {
        get
        {
            if (!pictures.TryGetValue(name, out var picture)) pictures.Add(name, picture = content.Get<Picture>(PathOf(name)));
            return picture;
        }
    }

    /// <summary>Returns the picture of a control in a state; null if the state has no picture of its own.</summary>
    internal Picture? Find(string look, ControlState state)
    {
        if (!states.TryGetValue((look, state), out var picture))
        {
            var name = PathOf($"{look}-{state.ToString().ToLowerInvariant()}");
            picture = state == ControlState.Rest ? content.Get<Picture>(name) : content.Find<Picture>(name);
            states.Add((look, state), picture);
        }
        return picture;
    }

    internal Picture Get(string look, ControlState state = ControlState.Rest) => Find(look, state) ?? Find(look, ControlState.Rest)!;

    /// <summary>Returns a light icon, or its dark variant for light backgrounds.</summary>
    public Picture GetIcon(string name, bool isInk = false)
    {
        if (!signs.TryGetValue((name, isInk), out var picture))
        {
            var path = name.Contains('/') ? name : $"{Icons}#{name}{(isInk ? "-ink" : "")}";
            signs.Add((name, isInk), picture = content.Get<Picture>(path));
        }
        return picture;
    }

    /// <summary>Combines several layers into one picture, each with a vertical offset.</summary>
    public Picture Combine(IReadOnlyList<(string Picture, float Up)> parts)
    {
        var name = string.Join('+', parts.Select(part => part.Picture));
        if (pictures.TryGetValue(name, out var known)) return known;
        var bounds = parts.Select(part => this[part.Picture].Bounds with { Top = this[part.Picture].Bounds.Top - part.Up }).Aggregate(SKRect.Union);
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(bounds);
        foreach (var (part, up) in parts) canvas.DrawPicture(this[part].Shapes, 0, -up);
        var shapes = recorder.EndRecording();
        return pictures[name] = new Picture(name, pictureRenderer, () => shapes, new PictureData { Bounds = bounds });
    }

    private string PathOf(string name) => name.Contains('/') ? name : $"{Controls}#{name}";
}
