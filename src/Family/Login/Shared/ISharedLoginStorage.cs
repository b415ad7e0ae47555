namespace Pawnhollow.Family;

/// <summary>
/// Stores the accounts that the publisher's games on this computer share. Other games may read and change them at any time.
/// </summary>
public interface ISharedLoginStorage
{
    /// <summary>Returns the shared accounts; an empty list if there are none or the data is unreadable.</summary>
    SharedLoginUsersList Read();

    /// <summary>Changes the list of shared accounts, which other games can't change meanwhile.</summary>
    void Change(Action<SharedLoginUsersList> change);
}
