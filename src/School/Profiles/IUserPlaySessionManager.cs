namespace Pawnhollow.School;

/// <summary>Leads a pupil who has signed in to its game, teachers and parents to the children, and all of them back to the login.</summary>
public interface IUserPlaySessionManager
{
    Task Start();

    Task Quit();
}
