using Pawnhollow.Backend;
using Pawnhollow.Engine;

namespace Pawnhollow.Tests;

/// <summary>The servers with which families live by chance, in the memory or real ones, and what can go wrong there.</summary>
internal interface IFamilyBackend : IDisposable
{
    /// <summary>What a game needs to reach them. It comes after the whole product.</summary>
    IReadOnlyList<Action<Game>> Before { get; }

    IReadOnlyList<Action<Game>> After { get; }

    /// <summary>What a parent gets who signs in on a page.</summary>
    Task<AuthorizationToken> SignIn(Game game, string parent, CancellationToken token);

    /// <summary>Whether another game of the maker keeps in a place of its own what a child has found there. Else two are the same game here.</summary>
    bool TellsGamesApart { get; }

    void Break(FamilyTrouble trouble);
}
