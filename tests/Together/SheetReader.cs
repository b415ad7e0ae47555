using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>Checks the texts on a sheet and records those that can't be read, and buttons that overlap or hang over an edge.</summary>
internal sealed class SheetReader
{
    public static readonly IReadOnlyList<string> Languages = ["en", "fi", "fr", "nb"];

    /// <summary>Window sizes of all shapes. The last one is half a screen.</summary>
    public static readonly IReadOnlyList<(int Width, int Height)> Windows = [(1280, 720), (1680, 720), (960, 720), (720, 1280), (960, 1040)];

    /// <summary>Texts that don't fit their background or have too little contrast.</summary>
    public SortedSet<string> Misfits { get; } = [];

    /// <summary>Checks each language at each window shape.</summary>
    public void Read(TestGame game, string where, Func<IEnumerable<GameObject>> seen)
    {
        foreach (var pale in Contrast.FindLowContrast(seen(), game.Game)) Misfits.Add($"{where}: {pale}");
        var sizes = Measure(seen());
        var locales = game.Game.Services.Get<LocaleManager>();
        var usual = locales.CurrentLocaleUI.CultureName;
        foreach (var language in Languages)
        {
            game.RunOnMainThread(() => locales.SetLocaleUI(language));
            foreach (var (width, height) in Windows)
            {
                game.Game.Display.Resize(width, height);
                game.Wait(0.1);
                var misfits = seen().SelectMany(gameObject => TextOverflowCheck.FindMisfits(gameObject, game.Game)).ToArray();
                if (misfits.Length > 0) game.SavePicture($"misfit-{where.Replace(" > ", "-", StringComparison.Ordinal)}-{language}-{width}");
                foreach (var misfit in misfits) Misfits.Add($"{where}, {language}, {width} x {height}: {misfit}");
            }
        }
        game.RunOnMainThread(() => locales.SetLocaleUI(usual));
        game.Game.Display.Resize(Windows[0].Width, Windows[0].Height);
        game.Wait(0.1);
        foreach (var (path, size) in Measure(seen()))
        {
            if (sizes.TryGetValue(path, out var before) && (size - before).Length() > 1)
                Misfits.Add($"{where}: {path} was {before} large, and is {size} when the window is as before");
        }
    }

    private static Dictionary<string, Vector2> Measure(IEnumerable<GameObject> seen) =>
        seen.SelectMany(gameObject => gameObject.AllBelow<Control>()).GroupBy(control => control.GameObject.Path)
            .ToDictionary(alike => alike.Key, alike => alike.First().Size);
}
