namespace Pawnhollow.School;

/// <summary>Finds out before a login whether there is a connection at all.</summary>
public interface IConnectionChecker
{
    string Endpoint { get; }

    Task<bool> Ping(CancellationToken token = default);
}
