using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>A child who plays the last chapter, with all that it has won before.</summary>
public sealed class CastlePlayer : ChapterPlayer
{
    private const int Rows = 28;

    public CastlePlayer(string? folder = null) : base(nameof(CastleChapter), Rows, folder)
    {
        if (Count("rook") > 0) return;
        Game.Do(() =>
        {
            foreach (var piece in (string[])["rook", "knight", "pawn", "bishop"]) Inventory.AddItem(Game.Game.Content.Get<Item>(piece), 1);
        });
    }

    public bool IsStoryOver => Scene.Find<Fortress>()!.FinalBattleWon;

    private Screens Screens => Scene.Services.Get<Screens>();

    /// <summary>The shortest ways over the boards, each to the first square of the next.</summary>
    public static readonly IReadOnlyList<Action<CastlePlayer>> Boards =
    [
        child =>
        {
            child.Become("n");
            child.Walk("2,24 4,23");
            child.Become("r");
            child.Walk("6,23");
            child.Become("n");
            child.Walk("4,24");
            child.Become("r");
            child.Walk("4,19 4,18");
        },
        child =>
        {
            child.Become("n");
            child.Walk("6,17");
            child.Become("k");
            child.Walk("7,17");
            // It shuts in his face, until he takes one step aside.
            child.Fail("8,17");
            child.Fail("8,17");
            child.Walk("7,16 8,17 9,16 9,15 9,14 9,13");
        },
        child =>
        {
            child.Become("k");
            child.Walk("8,12 7,11 7,12 7,11 6,10 5,9 4,8 3,8 2,7");
        },
        child =>
        {
            child.Walk("2,6 2,5");
            child.Step("2,4");
            child.Step("7,3");
            child.Walk("13,3 14,3");
        },
        child =>
        {
            // He waits until the mouse has come round her barrel.
            child.Walk("15,3 16,3 16,2 16,3 16,2 16,3 17,3");
            child.Walk("17,2 18,2 19,2 20,3 21,3");
            child.Game.Wait(1.5);
            child.Walk("22,3 23,3 24,3");
        },
        child =>
        {
            child.Become("q");
            child.Walk("28,3");
            child.Game.Wait(2);
            child.Game.Tap("seen");
            child.Game.Wait(0.6);
            child.Walk("31,6 31,7 31,8");
        },
        child =>
        {
            child.Win("31,9");
            child.Become("r");
            child.WalkTo("27,11");
            child.Walk("26,11 25,11 25,13 25,14");
        },
        child =>
        {
            child.Become("r");
            child.Fail("25,17");
            child.Walk("25,15");
            child.Become("n");
            child.Walk("26,17");
            child.Become("r");
            child.Walk("21,17 20,17");
        },
        child =>
        {
            child.Become("r");
            child.Walk("20,22 18,22");
            child.Win("17,22");
            child.WalkTo("15,20");
        },
        child =>
        {
            child.Win("15,19");
            child.WalkTo("15,14");
        },
        child =>
        {
            child.Become("q");
            child.Walk("15,13 15,8");
            child.Win("15,7");
        },
    ];

    /// <summary>Touches only what the hand would show, until the villain has lost.</summary>
    public void FollowTheHand(int most = 500)
    {
        for (var touches = 0; !IsStoryOver; touches++)
        {
            if (touches == most) throw new TimeoutException($"After {most} touches the piece is at {Leader.Cell}.");
            EndCelebration();
            Vector2? place = null;
            Game.Until(() => IsStoryOver || Screens.Open.Count > 0 || (place = Scene.Find<WhatNext>()!.Find()) is not null, 30,
                $"a hint at {Leader.Cell}");
            if (Screens.Open.Count > 0) Game.Press(Key.Escape);
            else if (place is { } touched) Game.TapWorld(touched);
            Game.Wait(0.2);
        }
    }

    /// <summary>Goes onto the field of a fight and wins it, with the help of the hand.</summary>
    public void Win(string place)
    {
        Begin(place, patience: 4);
        var (battle, next) = (Battle!, Scene.Find<WhatNext>()!);
        for (var touches = 0; touches < 200 && !battle.IsWon; touches++)
        {
            Vector2? hint = null;
            Game.Until(() => (hint = next.Find()) is not null || battle.IsWon, 30, $"a hint in {battle.BattleBoard.Thing.Name}");
            if (battle.IsWon) break;
            if (Battle is null) Begin(place, patience: 4);
            else Game.TapWorld(hint!.Value);
            Game.Wait(0.2);
        }
        Game.Until(() => World.PlayerTurn || IsAway, 15);
    }

    /// <summary>Those who pop up for the last battle are many, and the villain has something to say first.</summary>
    private void Begin(string place, double patience)
    {
        EndCelebration();
        Game.Tap(Read(place, Rows));
        Game.Until(() => Battle is { PlayerTurn: true }, patience, $"a fight at {place}");
    }

    /// <summary>Wherever a fight has ended, the king goes on to this square.</summary>
    public void WalkTo(string place)
    {
        EndCelebration();
        Become("q");
        var goal = Read(place, Rows);
        for (var steps = 0; steps < 6 && Leader.Cell != goal; steps++)
            Step(Leader.ComputeMoves(Scene.Find<Board>()!).MinBy(cell => Vector2.DistanceSquared(cell.Centre, goal.Centre)));
    }
}
