using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A child who plays a chapter by taps. Places are those of its map: column and row from its upper left corner.</summary>
public class ChapterDriver : IDisposable
{
    private const string Title = nameof(Content.Title);

    /// <summary>A fight that takes longer is not one for children.</summary>
    private const int MaxTouches = 300;

    private string chapter;
    private int rows;

    /// <param name="chapter">The name of its scene.</param>
    /// <param name="rows">The height of its map.</param>
    /// <param name="folder">Where the progress of an earlier time lies, if it is to go on.</param>
    /// <param name="fromTitle">Begins with the title, as every child does, and goes on where it was, not in the chapter at once.</param>
    /// <param name="parts">More than what ships.</param>
    public ChapterDriver(string chapter, int rows, string? folder = null, bool fromTitle = false, params Action<Game>[] parts)
    {
        (this.chapter, this.rows) = (chapter, rows);
        Game = new TestGame(folder, [AllContent.Install, .. parts]);
        Scene = Game.Load(fromTitle ? Title : chapter);
        if (fromTitle) StartFromTitle();
    }

    /// <summary>Plays on in a game that was started before, from wherever it is now.</summary>
    public ChapterDriver(TestGame game)
    {
        (chapter, rows, Game, Scene) = ("", 0, game, game.Game.Scenes.Active!);
        ComeBack();
    }

    /// <summary>Whether the child is somewhere else than in the chapter, such as at the title.</summary>
    public bool IsAway => Game.Game.Scenes.Active != Scene;

    /// <summary>The state of all that is saved, as it would be saved now, but not for how long the child has been here.</summary>
    public string Everything => string.Join('\n', Scene.All<SaverBase>(includeInactive: true)
        .Where(saver => saver.GameObject.Find<WorldContext>() is null)
        .Select(saver => $"{saver.SaveGuid}: {saver.Save()}"));

    public TestGame Game { get; }

    public Scene Scene { get; private set; }

    /// <summary>How many seconds the child's last step took until the next one could begin.</summary>
    public double LastWait { get; private set; }

    public BoardPiece Leader => Scene.Find<BoardPiecePlayer>(includeInactive: true)!.BoardPiece;

    /// <summary>The rules by which it walks: those of the chapter, or those of the house in which it is.</summary>
    public LeaderModeRules World => Played.Ruler as LeaderModeRules ?? (LeaderModeRules)Scene.Find<Board>()!.Ruler!;

    private Board Played => Leader.GameObject.FindAbove<Board>()!.PlayBoard;

    public Inventory Inventory => Scene.Services.Get<InventorySystem>().Inventory;

    /// <summary>The fight in which the child is just now.</summary>
    public BattleRuler? Battle => Scene.All<BattleRuler>().FirstOrDefault(battle => battle.IsRunning);

    /// <summary>Whether a new crown is celebrated, which lies over the boards until the child goes on.</summary>
    private bool IsCelebrating => Scene.Find<WonScreen>()!.IsOpen;

    /// <summary>Whether a new card is shown, which lies over the boards until the child has seen it.</summary>
    private bool HasNewCard => IsSomethingOpen && !IsCelebrating;

    /// <summary>Whether anything lies over the boards: a menu, the hill of the crowns, or the bag.</summary>
    public bool IsSomethingOpen => Scene.Services.Get<Screens>().Open.Count > 0;

    /// <summary>The view. While it moves to another board, the next square may still lie under a counter.</summary>
    private CameraDirector View => Scene.Find<CameraDirector>()!;

    /// <summary>The cover that hides everything while the piece goes through a passage.</summary>
    private BoardTransitionFadeSystem Fade => Scene.Services.Get<BoardTransitionFadeSystem>();

    /// <summary>Whether it is the child's turn in the world, and all its taps have been answered.</summary>
    public bool CanGo => World is { PlayerTurn: true } world
        && world.GameObject.FindAbove<BoardController>() is { CurrentState: BoardController.State.Playing, Moves.Count: 0 };

    public static Cell Read(string place, int rows)
    {
        var numbers = place.Split(',').Select(int.Parse).ToArray();
        return new Cell(numbers[0], rows - 1 - numbers[1]);
    }

    public void Dispose() => Game.Dispose();

    public int Count(string item) => Inventory.Count(Game.Game.Content.Get<Item>(item));

    /// <summary>Goes from the title to where the child was.</summary>
    public void StartFromTitle()
    {
        LeaveTitle();
        Arrive();
    }

    /// <summary>Goes on in the next chapter, into which the way has just led.</summary>
    public void GoOn(string nextChapter, int nextRows)
    {
        (chapter, rows) = (nextChapter, nextRows);
        Scene = Arrive(chapter);
    }

    /// <summary>Goes through the gate beside the piece to the next chapter, or back to the one before, as soon as it is open.</summary>
    public void GoThroughGate(bool back = false)
    {
        var gate = Scene.All<BoardWorldTransitioner>().Single(gate => gate.Back is not null == back);
        do
        {
            WaitFor(gate);
            SwitchPiece("k");
            Game.Wait(0.1);
            Game.Tap(gate.BoardPiece!.Cell);
            // In the family grown-ups are asked something on the way.
            Game.WaitForExternal(() => IsAway || IsSomethingOpen);
        }
        // A crown that was won just before may be celebrated first.
        while (!IsAway && IsCelebrating);
        if (!IsAway)
        {
            Game.Wait(0.7);
            Game.Press(Key.Escape);
        }
        var book = ChapterTestData.All[gate.Scene!];
        GoOn(book.Chapter, book.Rows);
        Game.Wait(1);
    }

    private void WaitFor(BoardWorldTransitioner gate)
    {
        do
        {
            EndCelebration();
            Game.Until(() => IsSomethingOpen || gate.GameObject.Get<StoryGate>().IsOpen && World.PlayerTurn, 12, "an open gate");
        }
        while (IsSomethingOpen);
    }

    /// <summary>Goes from the boards to the title.</summary>
    public void GoHome()
    {
        Game.Tap("menu");
        Game.Wait(0.5);
        Game.Tap("home");
        Scene = Arrive(Title);
    }

    /// <summary>Lets another child play, wherever this one is.</summary>
    public void MakeRoomFor(string profile)
    {
        var children = Game.Game.Services.Get<IProfileManager>();
        var child = children.Get(profile) ?? new Profile(profile, profile);
        Game.RunOnMainThread(() =>
        {
            if (!children.Contains(child)) children.Add(child);
            _ = Game.Game.Services.Get<CurrentProfile>().SwitchTo(child, Title);
        });
        Game.WaitForExternal(() => child.Equals(children.Current));
        Scene = Arrive(Title);
        StartFromTitle();
    }

    /// <summary>Comes back to play from wherever wild taps have led: the title, a menu, the bag.</summary>
    public void ComeBack()
    {
        Game.Game.Input.Cancel();
        Game.WaitForExternal(() => Game.Game.Scenes.Active is not null && Game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
        while (Game.Game.Scenes.Active!.Name is "Login" or "IslandsOverview" or "Launchpad" or "AppsHub") FollowFlower();
        if (Game.Game.Scenes.Active.Name == Title) LeaveTitle();
        else if (Game.Game.Scenes.Active.Name == nameof(OpeningFilm)) LeaveOpening();
        Arrive();
        for (var i = 0; i < 5 && IsSomethingOpen; i++)
        {
            Game.Press(Key.Escape);
            Game.Wait(0.5);
        }
        if (Scene.Find<BoardSequence>() is not { IsMapOpen: true }) return;
        Game.Tap("close map");
        Game.Wait(1);
    }

    /// <summary>
    /// Taps somewhere and waits for less than a second: mostly near the king, where most happens. Now and then it draws over the screen,
    /// presses Escape or changes the window.
    /// </summary>
    public void TapWildly(Random random)
    {
        if (IsAway) ComeBack();
        switch (random.Next(40))
        {
            case 0 or 1: Game.Drag(FindPlace(random), FindPlace(random), random.Next(2, 20)); break;
            case 2: Game.Press(Key.Escape); break;
            case 3: Game.Game.Display.Resize(random.Next(2) * 560 + 720, random.Next(2) * 560 + 720); break;
            default: Game.Tap(FindPlace(random)); break;
        }
        Game.Step(random.Next(1, 40));
    }

    /// <summary>Touches a square and does not wait.</summary>
    public void Tap(string place) => Game.Tap(Place(place));

    /// <summary>Puts the child's piece somewhere, to begin there.</summary>
    public void Begin(string place)
    {
        Game.RunOnMainThread(() =>
        {
            Leader.GameObject.WorldPosition = Place(place).Centre;
            Leader.UpdateCellFromPosition();
        });
        Game.Wait(1);
    }

    /// <summary>Taps one square after the other, and stands there each time.</summary>
    public void Walk(string way)
    {
        foreach (var place in way.Split(' '))
        {
            Step(place);
            if (Leader.Cell != Place(place)) throw new InvalidOperationException($"The piece came to {Leader.Cell}, not to {place}.");
        }
    }

    /// <summary>Becomes one of the pieces in the bar, and walks as that one.</summary>
    public void WalkAs(string letter, string way)
    {
        SwitchPiece(letter);
        Walk(way);
    }

    /// <summary>Taps a square and waits until the child's turn comes again, wherever that led.</summary>
    public void Step(string place) => Step(Place(place));

    public void Step(Cell cell)
    {
        Game.Until(() => World.PlayerTurn, what: $"the turn before {cell}");
        EndCelebration();
        var start = Game.Game.Clock.Time;
        Game.Tap(cell);
        Until(() => CanGo && !View.IsBlending && !Fade.IsBusy, $"the turn after {cell}");
        LastWait = Game.Game.Clock.Time - start;
    }

    /// <summary>Goes straight to a square, wherever on the way there the last step or fight has ended.</summary>
    public void GoTo(string place)
    {
        EndCelebration();
        for (var steps = 0; Leader.Cell != Place(place); steps++)
        {
            if (steps == 6) throw new TimeoutException($"The piece is at {Leader.Cell}, not at {place}.");
            Step(Leader.ComputeMoves(Scene.Find<Board>()!).MinBy(cell => Vector2.DistanceSquared(cell.Centre, Place(place).Centre)));
        }
    }

    /// <summary>Goes into a passage and comes out of another one.</summary>
    public void GoThrough(string gate, string other)
    {
        Game.Until(() => World.PlayerTurn);
        Game.Tap(Place(gate));
        Game.Until(() => Leader.Cell == Place(other) && World.PlayerTurn && !View.IsBlending && !Fade.IsBusy, 10, $"the way to {other}");
    }

    /// <summary>Taps a square and is back where it was.</summary>
    public void TryBlockedMove(string place)
    {
        var before = Leader.Cell;
        Step(place);
        if (Leader.Cell == before && !Leader.HasVanished) return;
        throw new InvalidOperationException($"After {place} the piece stands at {Leader.Cell}, not at {before}.");
    }

    /// <summary>Taps something closed beside the piece, which stays where it is and can go on at once.</summary>
    public void TapBarrier(string place)
    {
        TryBlockedMove(place);
        if (LastWait > 0.1) throw new TimeoutException($"The piece lost {LastWait:0.0} s before {place}, which is closed.");
    }

    /// <summary>Touches a piece in the bar, as soon as it sits there. A new crown may come in between.</summary>
    public void SwitchPiece(string letter)
    {
        for (var tries = 0; Leader.PieceName != letter; tries++)
        {
            if (tries == 3) throw new TimeoutException($"The piece at {Leader.Cell} doesn't become {letter}.");
            EndCelebration();
            Game.Until(() => Scene.Find<ChessPieceMenuView>()!.GetChessPieceView(letter) is { Visible: true, Amount: > 0 }
                && Game.Game.Input.Find(letter) is not null, what: $"{letter} in the bar");
            Game.Tap(letter);
            Game.Wait(Leader.PieceName == letter ? 0 : 1.5);
        }
    }

    /// <summary>
    /// Steps onto the field of a fight. A child waits about two seconds for its first move, and a little longer where the other side thinks.
    /// </summary>
    /// <param name="place">Its first square.</param>
    /// <param name="picture">Of the fight, as soon as it can be seen whole.</param>
    public void Enter(string place, string? picture = null)
    {
        Enter(Place(place));
        if (picture is null) return;
        Game.Wait(0.4);
        Game.SavePicture(picture);
    }

    public void Enter(Cell cell)
    {
        Game.Until(() => World.PlayerTurn);
        EndCelebration();
        for (var taps = 0; Leader.Cell != cell; taps++)
        {
            // A card may have taken the first one.
            if (taps == 3) throw new TimeoutException($"The piece is at {Leader.Cell}, and does not come onto the field at {cell}.");
            Game.Tap(cell);
            Until(() => Leader.Cell == cell || CanGo, $"the first step onto the field at {cell}");
        }
        var start = Game.Game.Clock.Time;
        Until(() => Battle is { PlayerTurn: true }, "a fight");
        var opening = Game.Game.Clock.Time - start;
        // In the last one the other side has something to say first.
        if (opening > (Battle!.IsFinalBattle ? 5 : 2.5)) throw new TimeoutException($"The fight at {cell} took {opening:0.0} s to open.");
    }

    /// <summary>Goes onto the field of a fight and wins it with the help of the hand, if need be not with the first try.</summary>
    public void Win(string place) => Win(Place(place));

    public void Win(Cell cell)
    {
        Enter(cell);
        var (battle, finder) = (Battle!, Scene.Find<HintFinder>()!);
        for (var touches = 0; !battle.IsWon; touches++)
        {
            if (touches == MaxTouches) throw new TimeoutException($"After {touches} touches the fight at {cell} is not won.");
            Vector2? hint = null;
            Until(() => battle.IsWon || Battle is null && World.PlayerTurn || (hint = finder.FindNextTouch()) is not null, "a hint in a fight");
            if (battle.IsWon) break;
            if (Battle is null) Enter(cell);
            else Game.TapWorld(hint!.Value);
            Game.Wait(0.2);
        }
        Game.Until(() => Battle is null && World.PlayerTurn || IsSomethingOpen, 15, "the end of a fight");
    }

    /// <summary>Moves in a fight, such as "12,1-14,1", until it is over or the child's turn comes again.</summary>
    public void Fight(string moves)
    {
        foreach (var move in moves.Split(' '))
        {
            var battle = Battle ?? throw new InvalidOperationException($"Nobody fights any more before {move}.");
            Game.Tap(Place(move.Split('-')[0]));
            Game.Wait(0.2);
            Game.Tap(Place(move.Split('-')[1]));
            Game.Until(() => !battle.PlayerTurn, 2, $"the move {move}");
            Game.Until(() => battle.PlayerTurn || Battle is null, 15, $"the answer to {move}");
        }
    }

    /// <summary>Gives a fight up: a touch on the button, and another one to be sure.</summary>
    public void Leave()
    {
        Game.Tap("leave");
        Game.Wait(0.5);
        // A wild touch just before may have been the first one.
        if (Battle is not null) Game.Tap("leave");
        Game.Until(() => Battle is null && World.PlayerTurn, 15);
    }

    /// <summary>Taps and saves what follows as a row of pictures.</summary>
    public void SavePictures(string name, string place, int count, double every)
    {
        Game.Tap(Place(place));
        SavePictures(name, count, every);
    }

    public void SavePictures(string name, int count, double every)
    {
        for (var i = 0; i < count; i++)
        {
            Game.SavePicture($"film-{name}-{i:00}");
            Game.Wait(every);
        }
    }

    /// <summary>Goes on as soon as the flower is open, and puts a new card away.</summary>
    public void EndCelebration()
    {
        Game.Wait(0.1);
        while (HasNewCard)
        {
            if (Scene.Services.Get<Screens>().Open[^1] is CutsceneSheet)
            {
                SeeTheEnd();
                return;
            }
            Game.Press(Key.Escape);
            Game.Wait(0.6);
        }
        if (!IsCelebrating) return;
        Game.Wait(2);
        // It may have been on its way out.
        if (!IsCelebrating) return;
        Game.Tap("go on from here");
        Game.Until(() => !IsCelebrating);
    }

    /// <summary>
    /// Where somebody greets the child before it plays, a flower leads on as soon as it has opened. From the islands of all games an arrow leads back.
    /// </summary>
    private void FollowFlower()
    {
        var before = Game.Game.Scenes.Active;
        var way = before is { Name: "AppsHub" } ? "back" : "play";
        Game.WaitForExternal(() =>
        {
            if (Game.Game.Input.Find(way) is not null) Game.Tap(way);
            Game.Wait(0.5);
            return Game.Game.Scenes.Active is { } now && now != before;
        });
        Game.WaitForExternal(() => Game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
    }

    /// <summary>After the last victory: a touch anywhere brings the flower, and that leads to the map.</summary>
    private void SeeTheEnd()
    {
        Game.Wait(1);
        Game.Tap(new Vector2(300, 300));
        Game.Wait(0.6);
        Game.Tap("go on");
        Game.Until(() => Scene.Find<BoardSequence>()!.IsMapOpen);
        Game.Wait(1);
        Game.Tap("close map");
        Game.Wait(1);
    }

    /// <summary>Puts cards away that come meanwhile, and goes on from a new crown.</summary>
    private void Until(Func<bool> condition, string what)
    {
        Game.Until(() => HasNewCard || condition() || IsCelebrating, what: what);
        if (!HasNewCard && condition()) return;
        EndCelebration();
        Until(condition, what);
    }

    private Vector2 FindPlace(Random random)
    {
        var size = Game.Game.Display.Size;
        if (random.Next(3) == 0 || IsAway || Game.Game.Display.Camera is not { } camera)
            return new Vector2(random.Next(size.Width), random.Next(size.Height));
        return camera.ToScreen(Leader.GameObject.WorldPosition + new Vector2(random.Next(-4, 5), random.Next(-2, 3) * Units.CellDepth));
    }

    private Cell Place(string place) => Read(place, rows);

    /// <summary>Goes in, past the opening if it comes: a touch anywhere brings its flower.</summary>
    private void LeaveTitle()
    {
        Game.Wait(0.5);
        Game.Tap("play");
        Game.WaitForExternal(() => Game.Game.Scenes.Active is { Name: not Title });
        if (Game.Game.Scenes.Active!.Name == nameof(OpeningFilm)) LeaveOpening();
    }

    private void LeaveOpening()
    {
        Arrive(nameof(OpeningFilm));
        Game.Wait(0.5);
        Game.Tap(new Vector2(300, 400));
        Game.Wait(0.5);
        Game.Tap("go on");
        Game.WaitForExternal(() => Game.Game.Scenes.Active is { Name: not nameof(OpeningFilm) });
    }

    /// <summary>Waits for the chapter in which the child is. A gate may have led into another one.</summary>
    private void Arrive()
    {
        if (ChapterTestData.All.TryGetValue(Game.Game.Scenes.Active!.Name, out var book)) (chapter, rows) = (book.Chapter, book.Rows);
        Scene = Arrive(Game.Game.Scenes.Active.Name);
    }

    /// <summary>Waits until a scene is there and nothing covers it any more.</summary>
    private Scene Arrive(string name)
    {
        Game.WaitForExternal(() => Game.Game.Scenes.Active?.Name == name);
        Game.Until(() => Game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
        return Game.Game.Scenes.Active!;
    }
}
