namespace Pawnhollow.School;

/// <summary>Leads whoever has signed in to what he came for, and back to where one signs in.</summary>
public interface IUserPlaySessionManager
{
    Task Start();

    Task Quit();
}
