using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Finds the typefaces that ship. A missing or broken one is a line in the log, and Open Sans or the system steps in.</summary>
internal sealed class Fonts
{
    private readonly Game game;
    private readonly Lazy<SKTypeface?> bold;
    private readonly Lazy<SKTypeface?> lighter;

    public Fonts(Game game)
    {
        this.game = game;
        bold = new Lazy<SKTypeface?>(() => Read("OpenSans-Bold"));
        lighter = new Lazy<SKTypeface?>(() => Read("OpenSans-SemiBold"));
        game.Content.AddLoader(Find, PathOf);
        game.Content.AddStandIn(name => Make(name, null));
    }

    private Font? Find(string name)
    {
        if (!File.Exists(PathOf(name))) return null;
        var face = Read(name);
        if (face is null)
            game.Log.Error($"The font \"{name}\" can't be read from {PathOf(name)}: a TrueType or OpenType file was expected.");
        return Make(name, face);
    }

    private Font Make(string name, SKTypeface? face)
    {
        var standIn = name.Contains("Bold") ? bold : lighter;
        return new Font(name, face ?? standIn.Value ?? SKTypeface.Default, () => standIn.Value);
    }

    private SKTypeface? Read(string name) => File.Exists(PathOf(name)) ? SKTypeface.FromFile(PathOf(name)) : null;

    private string PathOf(string name) => Path.Combine(game.Settings.AssetsFolder, "fonts", name + ".ttf");
}
