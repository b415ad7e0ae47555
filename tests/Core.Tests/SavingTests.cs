using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class SavingTests : IDisposable
{
    private readonly Shelf shelf = new();
    private readonly TestGame game;
    private SaveSystem saves = null!;

    public SavingTests()
    {
        game = new TestGame(game =>
        {
            saves = new SaveSystem();
            game.Services.Bind<ISaveSerializer>().From(shelf);
            game.Services.Bind(saves);
        });
        game.Add(saves);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void WhatIsSavedComesBackWithTheObject()
    {
        var jail = new Jail { IsWon = true, Price = 1.5f, Count = -3, Title = "a, \"b\"", Place = new Vector2(1, 2.25f), Mood = Mood.Glad, Marks = [1, 2] };
        game.Add(new Thing("Jail", jail, new Saver("beach/12")));
        game.Do(saves.Save);
        Assert.Equal("""
            {"name":"Jail","version":"","active":true,"fields":[{"c":"BoardJail","f":"isWon","d":"True"},{"c":"BoardJail","f":"price","d":"1.5"},{"c":"BoardJail","f":"count","d":"-3"},{"c":"BoardJail","f":"title","d":"a, \"b\""},{"c":"BoardJail","f":"place","d":"{\"x\":1.0,\"y\":2.25}"},{"c":"BoardJail","f":"mood","d":"1"},{"c":"BoardJail","f":"marks","d":"[1,2]"}]}
            """, shelf.Save.GetSaveEntityData("beach/12"));
        game.Do(jail.Thing.DestroyNow);
        var again = new Jail();
        game.Add(new Thing("Jail", again, new Saver("beach/12")));
        Assert.Equal((true, 1.5f, -3, "a, \"b\"", new Vector2(1, 2.25f), Mood.Glad), (again.IsWon, again.Price, again.Count, again.Title, again.Place, again.Mood));
        Assert.Equal([1, 2], again.Marks);
        game.ExpectNoFailures();
    }

    private enum Mood
    {
        Calm,
        Glad,
    }

    [Stored("BoardJail")]
    private sealed class Jail : Component
    {
        [Stored("isWon")] public bool IsWon { get; set; }
        [Stored("price")] public float Price { get; set; }
        [Stored("count")] public int Count { get; set; }
        [Stored("title")] public string? Title { get; set; }
        [Stored("place")] public Vector2 Place { get; set; }
        [Stored("mood")] public Mood Mood { get; set; }
        [Stored("marks")] public List<int> Marks { get; set; } = [];
    }

    private sealed class Shelf : ISaveSerializer
    {
        public Save Save { get; private set; } = new();

        public void Serialize(Save save) => Save = save;

        public Save Deserialize() => Save;
    }
}
