using System.Diagnostics;
using System.Reflection;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Engine;
using Pawnhollow.Framework;
using Pawnhollow.Galleries;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Check;

/// <summary>
/// Checks all shipped content in a game without a window: builds every map, plays every scene for some frames, and looks up every asset
/// name in code and settings.
/// </summary>
public sealed class ContentCheck : ISurface, IDisposable
{
    private const double FrameTime = 1.0 / 60;
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(60);

    /// <summary>Prefixes of asset names that may be unused, each with the reason to keep these assets.</summary>
    private static readonly Dictionary<string, string> AllowedUnused = new()
    {
        ["markers/target"] = "tools/art/editor.py shows it in the map editor",
    };

    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-check-").FullName;
    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo(1280, 720));
    private readonly List<string> faults = [];
    private readonly Game game;
    private readonly AssetNames names;
    private readonly IReadOnlyList<string> texts;
    private string place = "The start";

    /// <summary>Checks the shipped game, or one with other assets and additional installers.</summary>
    public ContentCheck(string? assets = null, params Action<Game>[] parts)
    {
        game = new Game(new GameSettings
        {
            DataFolder = folder,
            AssetsFolder = assets ?? Path.Combine(AppContext.BaseDirectory, "assets"),
            Seed = 1,
            RunsSynchronously = true,
            Installers = [game => game.Log.Written += AddFailure, game => game.Services.Bind(new ServiceAddresses()), AllContent.Install,
                AllGalleries.Install, .. parts],
        });
        var english = File.ReadAllText(Path.Combine(game.Settings.AssetsFolder, "texts", "en.txt"));
        texts = [.. TextFileParser.Parse(english, game.Log).Keys];
        names = new AssetNames(game, texts);
    }

    /// <summary>The problems found, each with its place.</summary>
    public IReadOnlyList<string> Faults => faults;

    public int Maps { get; private set; }

    public int Boards { get; private set; }

    public int Scenes { get; private set; }

    public int Names { get; private set; }

    public void CheckAll()
    {
        CheckMaps();
        CheckNames();
        CheckScenes();
    }

    /// <summary>Builds every board of every map.</summary>
    public void CheckMaps()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(game.Settings.AssetsFolder, "boards"), "*.tmx").Order())
        {
            place = Path.GetFileName(file);
            Maps++;
            Try(() =>
            {
                var map = TiledMap.Load(file);
                var definitions = BoardMapReader.Read(map);
                foreach (var group in AllGroups(map.Layers)) CheckGroup(group);
                Boards += AllBoards(definitions).Count();
                BoardBuilder.Build(game.Content, definitions);
                foreach (var thing in AllBoards(definitions).SelectMany(definition => definition.Objects))
                {
                    foreach (var name in thing.Settings.Unused)
                        Add($"{thing.Settings.Where}: no {thing.Template} has a setting \"{name}\".");
                }
            });
        }
    }

    /// <summary>Looks up every name of a picture, sound or text in the code and the catalogue.</summary>
    public void CheckNames()
    {
        place = "Names";
        Try(() =>
        {
            foreach (var (user, name) in names.FindInCode().Concat(names.FindInCatalogue())) LookUp(user, name);
            foreach (var sound in game.Content.All<AudioEvent>()) _ = sound.Clip is null ? null : game.Content.Get<Sound>(sound.Clip);
            // An item's object on a map has the same name as its picture, so LookUp finds that name even without the picture.
            foreach (var item in game.Content.All<Item>()) _ = item.Body is null ? null : game.Content.Get<Picture>(item.Body);
        });
    }

    /// <summary>Reports texts, pictures and sounds that the program never uses. The program must reference all products.</summary>
    public void FindUnusedAssets(Assembly program)
    {
        place = "Unused";
        var assets = game.Settings.AssetsFolder;
        var asked = new ReferencedNames(program, assets);
        foreach (var text in texts.Where(text => !asked.Has(text) && !AllowedUnused.Keys.Any(text.StartsWith))) Add($"the text {text} is never used.");
        foreach (var (folder, kind) in new[] { ("art", ".svg"), ("sounds", ".ogg") })
        {
            foreach (var file in Directory.EnumerateFiles(Path.Combine(assets, folder), "*" + kind, SearchOption.AllDirectories).Order())
            {
                var name = Path.ChangeExtension(Path.GetRelativePath(Path.Combine(assets, folder), file), null).Replace('\\', '/');
                if (!asked.Has(name) && !AllowedUnused.Keys.Any(name.StartsWith)) Add($"{folder}/{name}{kind} is never used.");
            }
        }
    }

    /// <summary>
    /// Plays all scenes, or only the given ones, for some frames and checks all their components, including inactive ones.
    /// </summary>
    public void CheckScenes(int frames = 10, params IReadOnlyList<string> only)
    {
        game.Display.Surface = this;
        foreach (var name in only.Count > 0 ? only : [.. game.Content.Names<SceneTemplate>().Order()])
        {
            place = $"Scene {name}";
            Scenes++;
            Try(() =>
            {
                Routine<Scene>? load = null;
                game.InMainThread(() => load = game.Scenes.Load(name));
                var start = Stopwatch.GetTimestamp();
                while (load!.IsRunning)
                {
                    if (Stopwatch.GetElapsedTime(start) > Timeout) throw new TimeoutException($"It was not there after {Timeout.TotalSeconds} seconds.");
                    game.Step(FrameTime);
                }
                for (var i = 0; i < frames; i++) game.Step(FrameTime);
                game.InMainThread(() =>
                {
                    foreach (var component in game.Scenes.All<Component>(includeInactive: true)) CheckComponent(component);
                    var payable = game.Scenes.All<BoardTradingSpot>(includeInactive: true).Select(spot => spot.Trader).ToHashSet();
                    foreach (var trader in game.Scenes.All<BoardTrader>(includeInactive: true).Where(trader => !payable.Contains(trader)))
                        Add($"{trader} has no trading spot, so the player can't pay.");
                });
            });
        }
    }

    SKCanvas ISurface.Begin() => surface.Canvas;

    void ISurface.End() => surface.Flush();

    public void Dispose()
    {
        game.Dispose();
        surface.Dispose();
        Directory.Delete(folder, true);
    }

    private void LookUp(string user, string name)
    {
        Names++;
        if (!names.IsKnown(name)) Add($"{user}: there is no picture, sound or text \"{name}\".");
    }

    /// <summary>Looks up the names in a component. Reading its bounds, picture and clips makes it log missing assets.</summary>
    private void CheckComponent(Component component)
    {
        foreach (var name in names.FindIn(component)) LookUp(component.ToString(), name);
        if (component is Visual visual) _ = visual.Bounds;
        if (component is Sprite sprite) _ = sprite.Picture;
        if (component is Animator animator) animator.LookUpClips();
    }

    /// <summary>Reports unknown settings of a board, and painted groups that are no boards: the game ignores both.</summary>
    private void CheckGroup(MapLayerGroup group)
    {
        if (group.Class != "Board" && group.Layers.Any(layer => layer is MapTileLayer))
        {
            Add($"the group \"{group.Name}\" has the class \"{group.Class}\", so it is left out. A board has the class \"Board\".");
            return;
        }
        foreach (var name in group.Properties.Unused) Add($"the group \"{group.Name}\": no board has a setting \"{name}\".");
    }

    private static IEnumerable<MapLayerGroup> AllGroups(IEnumerable<MapLayer> layers) =>
        layers.OfType<MapLayerGroup>().SelectMany(group => AllGroups(group.Layers).Prepend(group));

    private static IEnumerable<BoardDefinition> AllBoards(IEnumerable<BoardDefinition> definitions) =>
        definitions.SelectMany(definition => AllBoards(definition.SubBoards).Prepend(definition));

    private void Try(Action look)
    {
        try
        {
            game.InMainThread(look);
        }
        catch (Exception exception)
        {
            Add(exception.Message);
        }
    }

    private void AddFailure(LogEntry line)
    {
        if (line.IsFailure) Add(line.Message);
    }

    private void Add(string fault)
    {
        lock (faults) faults.Add($"{place}: {fault}");
    }
}
