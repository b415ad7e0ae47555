using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Finds the typefaces that ship. A missing or broken one is a line in the log, and Open Sans or the system steps in.</summary>
internal sealed class Fonts
{
    private const string StandIn = "OpenSans-Bold";

    private readonly Game game;
    private readonly Lazy<SKTypeface?> standIn;

    public Fonts(Game game)
    {
        this.game = game;
        standIn = new Lazy<SKTypeface?>(() => File.Exists(PathOf(StandIn)) ? SKTypeface.FromFile(PathOf(StandIn)) : null);
        game.Content.AddLoader(Find, PathOf);
        game.Content.AddStandIn(name => new Font(name, standIn.Value ?? SKTypeface.Default, () => standIn.Value));
    }

    private Font? Find(string name)
    {
        if (!File.Exists(PathOf(name))) return null;
        if (SKTypeface.FromFile(PathOf(name)) is { } face) return new Font(name, face, () => standIn.Value);
        game.Log.Error($"The font \"{name}\" can't be read from {PathOf(name)}: a TrueType or OpenType file was expected.");
        return new Font(name, standIn.Value ?? SKTypeface.Default, () => standIn.Value);
    }

    private string PathOf(string name) => Path.Combine(game.Settings.AssetsFolder, "fonts", name + ".ttf");
}
