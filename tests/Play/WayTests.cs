using Pawnhollow.Content;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>Gates lead from the beach into a hall, and from there to the next part of the world.</summary>
public sealed class WayTests : IDisposable
{
    private static readonly World Story = new("Story", [new(new SceneField("Part 0")), new(new SceneField("Part 1"))]);

    private readonly TestGame game = new(AllContent.Install, game =>
    {
        game.Services.Unbind<WorldSettings>();
        game.Services.Bind(new WorldSettings(Story));
        game.Content.Add<SceneTemplate>("Part 0", new Part(0));
        game.Content.Add<SceneTemplate>("Part 1", new Part(1));
    });

    private Scene Scene => game.Game.Scenes.Active!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Through_the_gates_one_comes_to_the_next_part_of_the_world()
    {
        game.Play(() => game.Game.Services.Get<WorldSystem>().Continue().Loaded());
        game.Wait(1);
        Walk(new Cell(1, 0));
        game.Save("ways-1-beach");
        Walk(new Cell(2, 1));
        game.Until(() => King.Cell == new Cell(20, 0));
        game.Wait(2);
        game.Save("ways-2-hall");
        // Back, and in again.
        Walk(new(21, 0), new(20, 0));
        game.Until(() => King.Cell == new Cell(2, 1));
        game.Wait(2);
        Walk(new(1, 1), new(2, 1));
        game.Until(() => King.Cell == new Cell(20, 0));
        game.Wait(2);
        Walk(new(21, 0), new(22, 0), new(23, 1));
        game.UntilOutside(() => Scene.Name == "Part 1");
        game.ExpectNoFailures();
    }

    private BoardPiece King => Scene.Find<BoardPiecePlayer>(true)!.BoardPiece;

    private void Walk(params Cell[] way)
    {
        foreach (var cell in way)
        {
            game.Tap(cell);
            game.Until(() => King.Cell == cell, what: cell.ToString());
            game.Wait(0.5);
        }
    }

    private sealed class Part(int number) : SceneTemplate
    {
        private const string Map = """
            <map orientation="orthogonal" width="24" height="2" tilewidth="80" tileheight="72">
              <tileset firstgid="1" name="beach"><tile id="0" class="beach/sand"/><tile id="1" class="castle/stone"/></tileset>
              <group name="Beach" class="Board"><properties><property name="rules" value="World"/></properties>
                <layer name="Ground"><data encoding="csv">1,1,1,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,
            1,1,1,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0</data></layer>
                <objectgroup name="Pieces">
                  <object id="1" class="Leader" x="0" y="72" width="80" height="72"/>
                  <object id="2" class="beach/passage" x="160" y="0" width="80" height="72"><properties><property name="to" type="object" value="3"/></properties></object>
                </objectgroup></group>
              <group name="Hall" class="Board"><properties><property name="rules" value="World"/><property name="interior" value="true"/></properties>
                <layer name="Ground"><data encoding="csv">0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,2,2,2,2,
            0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,2,2,2,2</data></layer>
                <objectgroup name="Pieces">
                  <object id="3" class="castle/passage" x="1600" y="72" width="80" height="72"><properties><property name="to" type="object" value="2"/></properties></object>
                  <object id="4" class="castle/way-on" x="1840" y="0" width="80" height="72"/>
                </objectgroup></group>
            </map>
            """;

        public override void Install(Container services)
        {
            BoardServices.Install(services);
            CameraSystem.Install(services);
            WorldContext.Install(services, Story, number);
        }

        public override void Build(Scene scene)
        {
            var plans = BoardMap.Read(TiledMap.Parse("ways.tmx", Map));
            scene.Add(new Thing("World", scene.Services.Get<WorldContext>()));
            scene.Add(CameraSystem.MakeCamera(scene));
            foreach (var plan in plans) scene.Add(BoardCameras.Around(plan.Navigation, plan.Name));
            scene.Add(new Thing("Around", new Surroundings("beach")));
            foreach (var board in BoardBuilder.Build(scene.Game.Content, plans)) scene.Add(board);
        }
    }
}
