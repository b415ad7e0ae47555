using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Plays a chapter by taps. Places are map coordinates, "column,row" from the top left corner.</summary>
public class ChapterDriver : IDisposable
{
    private const string Title = nameof(Content.Title);

    /// <summary>Maximum number of taps for a battle. One that takes longer is too hard for children.</summary>
    private const int MaxTouches = 300;

    private string chapter;
    private int rows;

    /// <param name="chapter">Name of the chapter's scene.</param>
    /// <param name="rows">Height of the map, in rows.</param>
    /// <param name="folder">Data folder with earlier progress, to continue from it.</param>
    /// <param name="fromTitle">
    /// Starts at the title screen like a player and continues from the save, instead of loading the chapter directly.
    /// </param>
    /// <param name="parts">Additional installers, besides the content that ships.</param>
    public ChapterDriver(string chapter, int rows, string? folder = null, bool fromTitle = false, params Action<Game>[] parts)
    {
        (this.chapter, this.rows) = (chapter, rows);
        Game = new TestGame(folder, [AllContent.Install, .. parts]);
        Scene = Game.Load(fromTitle ? Title : chapter);
        if (fromTitle) StartFromTitle();
    }

    /// <summary>Takes over a running game, from whatever scene it is in.</summary>
    public ChapterDriver(TestGame game)
    {
        (chapter, rows, Game, Scene) = ("", 0, game, game.Game.Scenes.Active!);
        ReturnToChapter();
    }

    /// <summary>Whether another scene than the chapter is active, such as the title.</summary>
    public bool HasLeftChapter => Game.Game.Scenes.Active != Scene;

    /// <inheritdoc cref="SaveDataOf"/>
    public string SaveData => SaveDataOf(Scene);

    public TestGame Game { get; }

    public Scene Scene { get; private set; }

    /// <summary>Duration of the last step in seconds, until the next one was possible.</summary>
    public double LastWait { get; private set; }

    public BoardPiece PlayerPiece => Scene.Find<BoardPiecePlayer>(includeInactive: true)!.BoardPiece;

    /// <summary>The rules for the player's piece: those of the chapter, or of the inner board on which it stands.</summary>
    public LeaderModeRules World => Played.Ruler as LeaderModeRules ?? (LeaderModeRules)Scene.Find<Board>()!.Ruler!;

    private Board Played => PlayerPiece.GameObject.FindAbove<Board>()!.PlayBoard;

    public Inventory Inventory => Scene.Services.Get<InventorySystem>().Inventory;

    /// <summary>The running battle, or null.</summary>
    public BattleRuler? Battle => Scene.All<BattleRuler>().FirstOrDefault(battle => battle.IsRunning);

    /// <summary>Whether the celebration of a new crown covers the boards.</summary>
    private bool IsCelebrating => Scene.Find<WonScreen>()!.IsOpen;

    /// <summary>Whether a new card covers the boards.</summary>
    private bool HasNewCard => IsSheetOpen && !IsCelebrating;

    /// <summary>Whether a sheet covers the boards: a menu, the celebration of a crown, or the inventory.</summary>
    public bool IsSheetOpen => Scene.Services.Get<Screens>().Open.Count > 0;

    /// <summary>The camera. While it moves to another board, the next cell may still be covered by a HUD counter.</summary>
    private CameraDirector View => Scene.Find<CameraDirector>()!;

    /// <summary>The fade that covers the screen while the piece goes through a passage.</summary>
    private BoardTransitionFadeSystem Fade => Scene.Services.Get<BoardTransitionFadeSystem>();

    /// <summary>Whether it is the player's turn in the world and no tap is waiting to be processed.</summary>
    public bool CanMove => World is { PlayerTurn: true } world
        && world.GameObject.FindAbove<BoardController>() is { CurrentState: BoardController.State.Playing, Moves.Count: 0 };

    /// <summary>Returns the cell at a place such as "3,0". Places count columns and rows from the upper left corner, like the map editor.</summary>
    public static Cell ParseCell(string place, int rows)
    {
        var numbers = place.Split(',').Select(int.Parse).ToArray();
        return new Cell(numbers[0], rows - 1 - numbers[1]);
    }

    /// <summary>Reverses <see cref="ParseCell"/>, for messages. Cells themselves count rows from the bottom.</summary>
    public static string NameOf(Cell cell, int rows) => new Cell(cell.X, rows - 1 - cell.Y).ToString();

    /// <inheritdoc cref="NameOf(Cell, int)"/>
    public string NameOf(Cell cell) => NameOf(cell, rows);

    public void Dispose() => Game.Dispose();

    public int Count(string item) => Inventory.Count(Game.Game.Content.Get<Item>(item));

    /// <summary>Leaves the title screen and waits for the scene of the save.</summary>
    public void StartFromTitle()
    {
        LeaveTitle();
        Arrive();
    }

    /// <summary>Continues in the next chapter, after a gate has led there.</summary>
    public void ContinueInChapter(string nextChapter, int nextRows)
    {
        (chapter, rows) = (nextChapter, nextRows);
        Scene = Arrive(chapter);
    }

    /// <summary>
    /// Waits until the gate to the next (or previous) chapter is open, and goes through it. The piece must stand beside the gate.
    /// </summary>
    public void GoThroughGate(bool back = false)
    {
        var gate = Scene.All<BoardWorldTransitioner>().Single(gate => gate.Back is not null == back);
        do
        {
            WaitFor(gate);
            SwitchPiece("k");
            Game.Wait(0.1);
            Game.Tap(gate.BoardPiece!.Cell);
            // The family edition may show adults a question first.
            Game.WaitForExternal(() => HasLeftChapter || IsSheetOpen);
        }
        // The celebration of a crown may have come first: try again.
        while (!HasLeftChapter && IsCelebrating);
        if (!HasLeftChapter)
        {
            Game.Wait(0.7);
            Game.Press(Key.Escape);
        }
        var book = ChapterTestData.All[gate.Scene!];
        ContinueInChapter(book.Chapter, book.Rows);
        Game.Wait(1);
    }

    private void WaitFor(BoardWorldTransitioner gate)
    {
        do
        {
            CloseCelebration();
            Game.Until(() => IsSheetOpen || gate.GameObject.Get<StoryGate>().IsOpen && World.PlayerTurn, 12, "an open gate");
        }
        while (IsSheetOpen);
    }

    /// <summary>Returns from the chapter to the title screen, by the menu.</summary>
    public void ReturnToTitle()
    {
        Game.Tap("menu");
        Game.Wait(0.5);
        Game.Tap("home");
        Scene = Arrive(Title);
    }

    /// <summary>Switches to another profile, which is created if necessary, and starts to play.</summary>
    public void SwitchProfile(string profile)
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

    /// <summary>Returns to the chapter from wherever random taps have led: the title, a menu, the inventory.</summary>
    public void ReturnToChapter()
    {
        Game.Game.Input.Cancel();
        Game.WaitForExternal(() => Game.Game.Scenes.Active is not null && Game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
        while (Game.Game.Scenes.Active!.Name is "Login" or "IslandsOverview" or "Launchpad" or "AppsHub") TapPrimaryButton();
        if (Game.Game.Scenes.Active.Name == Title) LeaveTitle();
        else if (Game.Game.Scenes.Active.Name == nameof(OpeningFilm)) LeaveOpening();
        Arrive();
        for (var i = 0; i < 5 && IsSheetOpen; i++)
        {
            Game.Press(Key.Escape);
            Game.Wait(0.5);
        }
        if (Scene.Find<BoardSequence>() is not { IsMapOpen: true }) return;
        Game.Tap("close map");
        Game.Wait(1);
    }

    /// <summary>
    /// The data of all savers, as it would be saved now. Leaves out the <see cref="WorldContext"/>, whose play time always differs.
    /// </summary>
    public static string SaveDataOf(Scene chapter) => string.Join('\n', chapter.All<SaverBase>(includeInactive: true)
        .Where(saver => saver.GameObject.Find<WorldContext>() is null)
        .Select(saver => $"{saver.SaveGuid}: {saver.Save()}"));

    /// <summary>
    /// Taps a random point, mostly near the player's piece, where most happens, and waits for less than a second. Sometimes drags,
    /// presses Escape or resizes the window instead.
    /// </summary>
    public void TapRandomly(Random random)
    {
        if (HasLeftChapter) ReturnToChapter();
        switch (random.Next(40))
        {
            case 0 or 1: Game.Drag(FindPlace(random), FindPlace(random), random.Next(2, 20)); break;
            case 2: Game.Press(Key.Escape); break;
            case 3: Game.Game.Display.Resize(random.Next(2) * 560 + 720, random.Next(2) * 560 + 720); break;
            default: Game.TapImpatiently(FindPlace(random), random); break;
        }
        Game.Step(random.Next(1, 40));
    }

    /// <summary>Taps a cell without waiting.</summary>
    public void Tap(string place) => Game.Tap(Place(place));

    /// <summary>Places the player's piece on a cell, without a move.</summary>
    public void PlacePieceAt(string place)
    {
        Game.RunOnMainThread(() =>
        {
            PlayerPiece.GameObject.WorldPosition = Place(place).Centre;
            PlayerPiece.UpdateCellFromPosition();
        });
        Game.Wait(1);
    }

    /// <summary>Taps one cell after the other. Throws if the piece does not reach one of them.</summary>
    public void Walk(string way)
    {
        foreach (var place in way.Split(' '))
        {
            Step(place);
            if (PlayerPiece.Cell != Place(place)) throw new InvalidOperationException($"The piece came to {NameOf(PlayerPiece.Cell)}, not to {place}.");
        }
    }

    /// <summary>Switches to a piece of the piece bar and walks with it.</summary>
    public void WalkAs(string letter, string way)
    {
        SwitchPiece(letter);
        Walk(way);
    }

    /// <summary>Taps a cell and waits for the player's next turn, wherever the piece is then.</summary>
    public void Step(string place) => Step(Place(place));

    public void Step(Cell cell)
    {
        Game.Until(() => World.PlayerTurn, what: $"the turn before {NameOf(cell)}");
        CloseCelebration();
        var start = Game.Game.Clock.Time;
        Game.Tap(cell);
        Until(() => CanMove && !View.IsBlending && !Fade.IsBusy, $"the turn after {NameOf(cell)}");
        LastWait = Game.Game.Clock.Time - start;
    }

    /// <summary>Walks straight to a cell, from wherever the last step or battle has ended.</summary>
    public void GoTo(string place)
    {
        CloseCelebration();
        for (var steps = 0; PlayerPiece.Cell != Place(place); steps++)
        {
            if (steps == 6) throw new TimeoutException($"The piece is at {NameOf(PlayerPiece.Cell)}, not at {place}.");
            Step(PlayerPiece.ComputeMoves(Scene.Find<Board>()!).MinBy(cell => Vector2.DistanceSquared(cell.Centre, Place(place).Centre)));
        }
    }

    /// <summary>Enters a passage and waits until the piece has come out at its other end.</summary>
    public void UsePassage(string gate, string other)
    {
        Game.Until(() => World.PlayerTurn);
        Game.Tap(Place(gate));
        Game.Until(() => PlayerPiece.Cell == Place(other) && World.PlayerTurn && !View.IsBlending && !Fade.IsBusy, 10, $"the way to {other}");
    }

    /// <summary>Taps a cell and throws unless the piece ends where it was.</summary>
    public void TryBlockedMove(string place)
    {
        var before = PlayerPiece.Cell;
        Step(place);
        if (PlayerPiece.Cell == before && !PlayerPiece.HasVanished) return;
        throw new InvalidOperationException($"After {place} the piece stands at {NameOf(PlayerPiece.Cell)}, not at {NameOf(before)}.");
    }

    /// <summary>Taps a closed barrier beside the piece. Throws if the piece moves, or loses time by it.</summary>
    public void TapBarrier(string place)
    {
        TryBlockedMove(place);
        if (LastWait > 0.1) throw new TimeoutException($"The piece lost {LastWait:0.0} s before {place}, which is closed.");
    }

    /// <summary>Taps a piece in the piece bar as soon as it is there. Tries again if a celebration comes in between.</summary>
    public void SwitchPiece(string letter)
    {
        for (var tries = 0; PlayerPiece.PieceName != letter; tries++)
        {
            if (tries == 3) throw new TimeoutException($"The piece at {NameOf(PlayerPiece.Cell)} doesn't become {letter}.");
            CloseCelebration();
            Game.Until(() => Scene.Find<ChessPieceMenuView>()!.GetChessPieceView(letter) is { Visible: true, Amount: > 0 }
                && Game.Game.Input.Find(letter) is not null, what: $"{letter} in the bar");
            Game.Tap(letter);
            Game.Wait(PlayerPiece.PieceName == letter ? 0 : 1.5);
        }
    }

    /// <summary>
    /// Steps onto a battle board and waits for the first turn. Throws if that takes too long for a child: 2.5 s, or 5 s in the final
    /// battle.
    /// </summary>
    /// <param name="place">The first cell of the battle board.</param>
    /// <param name="picture">Name of a screenshot of the battle, or null.</param>
    public void EnterBattle(string place, string? picture = null)
    {
        EnterBattle(Place(place));
        if (picture is null) return;
        Game.Wait(0.4);
        Game.SavePicture(picture);
    }

    public void EnterBattle(Cell cell)
    {
        Game.Until(() => World.PlayerTurn);
        CloseCelebration();
        for (var taps = 0; PlayerPiece.Cell != cell; taps++)
        {
            // A new card may have intercepted the first tap.
            if (taps == 3) throw new TimeoutException($"The piece is at {NameOf(PlayerPiece.Cell)}, and does not come onto the battle board at {NameOf(cell)}.");
            Game.Tap(cell);
            Until(() => PlayerPiece.Cell == cell || CanMove, $"the first step onto the battle board at {NameOf(cell)}");
        }
        var start = Game.Game.Clock.Time;
        Until(() => Battle is { PlayerTurn: true }, "a fight");
        var opening = Game.Game.Clock.Time - start;
        // The final battle opens with a dialogue.
        if (opening > (Battle!.IsFinalBattle ? 5 : 2.5)) throw new TimeoutException($"The battle at {NameOf(cell)} took {opening:0.0} s to open.");
    }

    /// <summary>Enters a battle and wins it by following the hints. Enters it again after a defeat.</summary>
    public void WinBattle(string place) => WinBattle(Place(place));

    public void WinBattle(Cell cell)
    {
        EnterBattle(cell);
        var (battle, finder) = (Battle!, Scene.Find<HintFinder>()!);
        for (var touches = 0; !battle.IsWon; touches++)
        {
            if (touches == MaxTouches) throw new TimeoutException($"After {touches} touches the battle at {NameOf(cell)} is not won.");
            Vector2? hint = null;
            Until(() => battle.IsWon || Battle is null && World.PlayerTurn || (hint = finder.FindNextTouch()) is not null, "a hint in a fight");
            if (battle.IsWon) break;
            if (Battle is null) EnterBattle(cell);
            else Game.TapWorld(hint!.Value);
            Game.Wait(0.2);
        }
        Game.Until(() => Battle is null && World.PlayerTurn || IsSheetOpen, 15, "the end of a fight");
    }

    /// <summary>Plays moves in a battle, such as "12,1-14,1", each until the player's next turn or the end of the battle.</summary>
    public void PlayBattleMoves(string moves)
    {
        foreach (var move in moves.Split(' '))
        {
            var battle = Battle ?? throw new InvalidOperationException($"The battle ended before {move}.");
            Game.Tap(Place(move.Split('-')[0]));
            Game.Wait(0.2);
            Game.Tap(Place(move.Split('-')[1]));
            Game.Until(() => !battle.PlayerTurn, 2, $"the move {move}");
            Game.Until(() => battle.PlayerTurn || Battle is null, 15, $"the answer to {move}");
        }
    }

    /// <summary>Gives up a battle: taps the button, and once more to confirm.</summary>
    public void GiveUpBattle()
    {
        Game.Tap("leave");
        Game.Wait(0.5);
        // A random tap just before may have been the first of the two.
        if (Battle is not null) Game.Tap("leave");
        Game.Until(() => Battle is null && World.PlayerTurn, 15);
    }

    /// <summary>Taps a cell and saves a series of screenshots.</summary>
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

    /// <summary>Closes new cards and the celebration of a new crown, if there are any.</summary>
    public void CloseCelebration()
    {
        Game.Wait(0.1);
        while (HasNewCard)
        {
            if (Scene.Services.Get<Screens>().Open[^1] is CutsceneSheet)
            {
                CloseFinalCutscene();
                return;
            }
            Game.Press(Key.Escape);
            Game.Wait(0.6);
        }
        if (!IsCelebrating) return;
        Game.Wait(2);
        // The celebration may have been closing already.
        if (!IsCelebrating) return;
        Game.Tap("go on from here");
        Game.Until(() => !IsCelebrating && Game.Game.Input.Find("Further taps") is null);
    }

    /// <summary>Leaves a screen that comes before the game, by its primary button, or by the back button of the AppsHub scene.</summary>
    private void TapPrimaryButton()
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

    /// <summary>Leaves the final cutscene: a tap anywhere shows the primary button, which leads to the map.</summary>
    private void CloseFinalCutscene()
    {
        Game.Wait(1);
        Game.Tap(new Vector2(300, 300));
        Game.Wait(1.1);
        Game.Tap("go on");
        Game.Until(() => Scene.Find<BoardSequence>()!.IsMapOpen);
        Game.Wait(1);
        Game.Tap("close map");
        Game.Wait(1);
    }

    /// <summary>Waits for the condition. Closes new cards and celebrations meanwhile.</summary>
    private void Until(Func<bool> condition, string what)
    {
        Game.Until(() => HasNewCard || condition() || IsCelebrating, what: what);
        if (!HasNewCard && condition()) return;
        CloseCelebration();
        Until(condition, what);
    }

    private Vector2 FindPlace(Random random)
    {
        var size = Game.Game.Display.Size;
        if (random.Next(3) == 0 || HasLeftChapter || Game.Game.Display.Camera is not { } camera)
            return new Vector2(random.Next(size.Width), random.Next(size.Height));
        return camera.ToScreen(PlayerPiece.GameObject.WorldPosition + new Vector2(random.Next(-4, 5), random.Next(-2, 3) * Units.CellDepth));
    }

    private Cell Place(string place) => ParseCell(place, rows);

    /// <summary>Leaves the title screen, and the opening film if it comes.</summary>
    private void LeaveTitle()
    {
        Game.Wait(0.5);
        TapPrimaryButton();
        if (Game.Game.Scenes.Active!.Name == nameof(OpeningFilm)) LeaveOpening();
    }

    private void LeaveOpening()
    {
        Arrive(nameof(OpeningFilm));
        Game.Wait(0.5);
        Game.Tap(new Vector2(300, 400));
        Game.Wait(1.1);
        Game.Tap("go on");
        Game.WaitForExternal(() => Game.Game.Scenes.Active is { Name: not nameof(OpeningFilm) });
    }

    /// <summary>Waits for the active scene. If a gate has led into another chapter, uses its map.</summary>
    private void Arrive()
    {
        if (ChapterTestData.All.TryGetValue(Game.Game.Scenes.Active!.Name, out var book)) (chapter, rows) = (book.Chapter, book.Rows);
        Scene = Arrive(Game.Game.Scenes.Active.Name);
    }

    /// <summary>Waits until the scene is active and the transition is over.</summary>
    private Scene Arrive(string name)
    {
        Game.WaitForExternal(() => Game.Game.Scenes.Active?.Name == name);
        Game.Until(() => Game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
        return Game.Game.Scenes.Active!;
    }
}
