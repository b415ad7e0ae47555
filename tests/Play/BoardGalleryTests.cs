using System.Text.RegularExpressions;
using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class BoardGalleryTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void PieceGallery_shows_every_outfit_and_every_face()
    {
        var scene = game.Load(nameof(PieceGallery));
        var outfits = new HashSet<string?>();
        while (outfits.Add(scene.Find<Puppet>()!.Outfit))
        {
            var name = $"pieces-{scene.Find<Puppet>()!.Outfit ?? "own"}";
            game.Wait(1.3);
            game.SavePicture(name);
            game.Tap("side");
            game.Wait(0.1);
            game.SavePicture($"{name}-night");
            game.Tap("side");
            game.Tap("outfit");
        }
        Assert.Equal(game.Game.Content.All<Item>().OfType<Outfit>().Select(outfit => outfit.Skin).Order(), outfits.Order());
        foreach (var page in (string[])["people", "creatures-1", "creatures-2"])
        {
            game.Tap("others");
            game.Wait(1.3);
            game.SavePicture($"pieces-{page}");
        }
        // All pictures with a face are in the gallery. Wait until each has played all its clips.
        game.Wait(25);
        var drawn = scene.All<Puppet>(includeInactive: true).Select(puppet => puppet.Drawing).Distinct().Order();
        var art = Path.Combine(game.Game.Settings.AssetsFolder, "art");
        var faces = ((string[])["pieces", "people", .. Landscapes.Names])
            .SelectMany(folder => Directory.GetFiles(Path.Combine(art, folder), "*.svg"))
            .Where(file => File.ReadAllText(file).Contains("-face\""))
            .Select(file => Path.GetRelativePath(art, file)[..^4].Replace('\\', '/')).Order();
        Assert.Equal(faces, drawn);
        game.ExpectNoFailures();
    }

    [Fact]
    public void GroundGallery_shows_every_ground_tile_and_wall()
    {
        game.Load(nameof(GroundGallery));
        foreach (var place in Landscapes.Names)
        {
            var seen = new HashSet<string>();
            foreach (var edge in Enum.GetValues<BoardEdge>())
            {
                game.Wait(0.5);
                game.SavePicture($"ground-{place}-{edge.ToString().ToLowerInvariant()}");
                var scene = game.Game.Scenes.Active!;
                seen.UnionWith(scene.All<TileMap>().SelectMany(map => map.Cells.Select(cell => map[cell]!.Picture.Name)));
                seen.UnionWith(scene.All<BoardSpriteRenderer>().Select(wall => wall.Body.Picture!.Name));
                Turn("edge");
            }
            string[] drawn = [.. Drawn(place, "tiles"), .. Drawn(place, "walls")];
            Assert.NotEmpty(drawn);
            Assert.Empty(drawn.Except(seen));
            Turn("place");
        }
        game.ExpectNoFailures();

        void Turn(string what)
        {
            var before = game.Game.Scenes.Active;
            game.Tap(what);
            game.WaitForExternal(() => game.Game.Scenes.Active is { } scene && scene != before);
        }
    }

    /// <summary>Names of all pictures in a sheet.</summary>
    private IEnumerable<string> Drawn(string place, string sheet)
    {
        var text = File.ReadAllText(Path.Combine(game.Game.Settings.AssetsFolder, "art", place, sheet + ".svg"));
        return Regex.Matches(text, "<g id=\"([a-z0-9-]+)\"").Select(match => $"{place}/{sheet}#{match.Groups[1].Value}");
    }
}
