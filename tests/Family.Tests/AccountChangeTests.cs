using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The signed-in account changes only when an adult asks for it.</summary>
public sealed class AccountChangeTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>A parent has deleted the account, so the children must not be in another one the next day.</summary>
    [Fact]
    public void Children_of_deleted_account_wait_for_named_one()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Nora");
        backend.Delete("Eva Lind");
        game.RevokeLogin();
        for (var start = 0; start < 2; start++)
        {
            game.Restart();
            game.FetchProfiles();
            Assert.Equal((true, "", ("Nora", 7)), (game.Login.CurrentUserIsStubUser, game.Children.Single().Account, game.Read(game.Children.Single())));
        }
        game.LogIn("Anna Home");
        Assert.Equal(("Anna Home", ("Nora", 7)), (game.Children.Single().Account, game.Read(game.Children.Single())));
    }

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, "accounts"), new FamilyGameKind("game"));
}
