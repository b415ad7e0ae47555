namespace Pawnhollow.Localisation;

/// <summary>The language of the child who plays. The room that knows the profiles fills it.</summary>
public interface IProfileLanguage
{
    /// <summary>Another child was chosen, or something about this one changed.</summary>
    event Action? Changed;

    /// <summary>False as long as no child has been chosen.</summary>
    bool HasProfile { get; }

    /// <summary>Empty when it has not been chosen yet.</summary>
    string CultureName { get; set; }

    /// <summary>Sends the profile to the servers, behind the game.</summary>
    void Synchronize();
}
