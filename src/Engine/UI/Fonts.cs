using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Loads the typefaces in assets/fonts. Logs a damaged one and replaces it by Open Sans or a system font.</summary>
internal sealed class Fonts
{
    private readonly Game game;
    private readonly Lazy<SKTypeface?> bold;
    private readonly Lazy<SKTypeface?> semiBold;

    public Fonts(Game game)
    {
        this.game = game;
        bold = new Lazy<SKTypeface?>(() => Read(Theme.FallbackFont));
        semiBold = new Lazy<SKTypeface?>(() => Read(Theme.FallbackTextFont));
        game.Content.AddLoader(Find, PathOf);
        game.Content.AddPlaceholder(name => Make(name, null));
    }

    private Font? Find(string name)
    {
        // A missing file gives null without a log entry; an unreadable one is logged and still
        // yields a font.
        if (!File.Exists(PathOf(name))) return null;
        var typeface = Read(name);
        if (typeface is null)
            game.Log.Error($"The font \"{name}\" can't be read from {PathOf(name)}: a TrueType or OpenType file was expected.");
        return Make(name, typeface);
    }

    private Font Make(string name, SKTypeface? typeface)
    {
        var standIn = name.Contains("Bold") ? bold : semiBold;
        return new Font(name, typeface ?? standIn.Value ?? SKTypeface.Default, () => standIn.Value);
    }

    private SKTypeface? Read(string name) => File.Exists(PathOf(name)) ? SKTypeface.FromFile(PathOf(name)) : null;

    private string PathOf(string name) => Path.Combine(game.Settings.AssetsFolder, "fonts", name + ".ttf");
}
