using Pawnhollow.Backend;

namespace Pawnhollow.Tests;

/// <summary>Servers for the randomised family tests, in memory or real, with failures to choose from.</summary>
internal interface IFamilyBackend : IDisposable
{
    /// <summary>
    /// Installers that give a game access to the servers. These run before the game's own installers, those in `After` after them.
    /// </summary>
    IReadOnlyList<Action<Game>> Before { get; }

    IReadOnlyList<Action<Game>> After { get; }

    /// <summary>Returns the token that a parent gets by logging in on the web page.</summary>
    Task<AuthorizationToken> SignIn(Game game, string parent, CancellationToken token);

    /// <summary>
    /// Whether each of the publisher's games has its own storage for the progress of a child. Otherwise all count as the same game.
    /// </summary>
    bool HasStoragePerGame { get; }

    void SetFault(FamilyFault fault);
}
