namespace Pawnhollow.Backend;

/// <summary>Where the browser comes back to when somebody has signed in.</summary>
internal interface IRedirect : IDisposable
{
    string Address { get; }

    /// <summary>What the page had to say; null as long as nobody has come back.</summary>
    LoginAnswer? Answer { get; }
}
