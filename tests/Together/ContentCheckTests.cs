using Pawnhollow.Check;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Runs the same check as the command in tools/check.</summary>
public sealed class ContentCheckTests
{
    [Fact]
    public void Shipped_content_has_no_faults()
    {
        using var check = new ContentCheck();
        check.CheckAll();
        Assert.Empty(check.Faults);
        Assert.True(check is { Maps: > 0, Boards: > 8, Scenes: > 9, Names: > 1000 });
    }

    /// <summary>Adds one fault of each kind, to prove that the check finds it.</summary>
    [Fact]
    public void ContentCheck_reports_each_kind_of_fault_with_its_place()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, only administrators and developers can create symbolic links.");
        var assets = Directory.CreateTempSubdirectory("pawnhollow-assets-").FullName;
        try
        {
            foreach (var folder in Directory.GetDirectories(Path.Combine(AppContext.BaseDirectory, "assets")))
            {
                if (Path.GetFileName(folder) != "boards")
                    Directory.CreateSymbolicLink(Path.Combine(assets, Path.GetFileName(folder)), folder);
            }
            Directory.CreateDirectory(Path.Combine(assets, "boards"));
            File.WriteAllText(Path.Combine(assets, "boards", "one.tmx"), """
                <map orientation="orthogonal" width="2" height="1" tilewidth="80" tileheight="72">
                  <tileset firstgid="1" name="beach"><tile id="0" class="beach/sand"/></tileset>
                  <group name="Pool" class="Board"><layer name="Ground"><data encoding="csv">1,1</data></layer>
                    <objectgroup name="Pieces"><object id="7" class="Crap" x="0" y="0"/>
                      <object id="8" class="beach/door" x="0" y="0" width="80" height="72"><properties><property name="prize" value="3 coins"/></properties></object>
                      <object id="9" class="shop" x="0" y="0"><properties><property name="sells" value="key: two coins"/></properties></object>
                      <object id="10" class="shop" x="0" y="0"><properties><property name="sells" value="kee: 2 coins"/></properties></object>
                    </objectgroup></group>
                  <group name="Pond" class="Bord"><layer name="Ground"><data encoding="csv">1,1</data></layer></group>
                  <group name="Hill" class="Board"><properties><property name="rulez" value="World"/></properties></group>
                </map>
                """);
            File.WriteAllText(Path.Combine(assets, "boards", "two.tmx"), "<map");
            using var check = new ContentCheck(assets, Break);
            check.CheckMaps();
            check.CheckNames();
            check.CheckScenes(1, "Broken", "Crash");
            string[] expected =
            [
                "one.tmx: one.tmx, layer Pool/Pieces, object 7, Crap was left out. There is no ObjectTemplate \"Crap\"",
                "one.tmx: one.tmx, layer Pool/Pieces, object 8: no beach/door has a setting \"prize\"",
                "(shop): \"sells\" is \"key: two coins\", but something like \"card-rook: 3 coins; knight: 9 coins\" was expected",
                "(shop): \"sells\" names \"kee\", but there is no such item",
                "one.tmx: the group \"Pond\" has the class \"Bord\", so it is left out",
                "one.tmx: the group \"Hill\": no board has a setting \"rulez\"",
                "two.tmx: two.tmx is not a valid map",
                "Names: AudioEvent torn: there is no picture, sound or text \"effects/torn\"",
                "There is no Sound \"humm\"",
                "Names: There is no Picture \"items/nut\"",
                "Scene Broken: There is no Picture \"beach/nothing\"",
                "can't play \"fly\"",
                "Broken/Talker:Talker: there is no picture, sound or text \"Battle.Nothing\"",
                "Broken/Door:BoardTrader has no trading spot",
                "Scene Crash: Scenes.Load failed, and no caller awaits it: InvalidDataException: no scene today",
            ];
            var faults = string.Join("\n", check.Faults);
            Assert.All(expected, fault => Assert.Contains(fault, faults));
        }
        finally
        {
            Directory.Delete(assets, true);
        }
    }

    private static void Break(Game game)
    {
        game.Content.Add("torn", new AudioEvent("effects/torn"));
        game.Content.Add("hum", new AudioEvent("humm"));
        game.Content.Add("nut", new Item("nut", new ItemType("Nuts")) { Body = "items/nut" });
        game.Content.Add<SceneTemplate>("Broken", new Broken(scene =>
        {
            scene.Add(new GameObject("Picture", new Sprite("beach/nothing")) { Active = false });
            scene.Add(new GameObject("King", new Puppet("pieces/king"), new Animator(new("Idle", "idle"), new("Fly", "fly") { On = "Fly" })));
            scene.Add(new GameObject("Talker", new Talker()));
            scene.Add(new GameObject("Door", new BoardTrader()));
        }));
        game.Content.Add<SceneTemplate>("Crash", new Broken(_ => throw new InvalidDataException("no scene today")));
    }

    private sealed class Broken(Action<Scene> build) : SceneTemplate
    {
        public override void Build(Scene scene) => build(scene);
    }

    private sealed class Talker : Component
    {
        public IReadOnlyList<string> Says { get; } = ["Battle.Nothing", "Battle.Title", "hello"];
    }
}
