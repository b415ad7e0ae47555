namespace Pawnhollow.Family;

/// <summary>
/// Stores the accounts that the publisher's games on this computer share. Other games may read and change them at any time.
/// </summary>
public interface ISharedLoginStorage
{
    /// <summary>Returns an empty list if there is no data, or none that can be read.</summary>
    SharedLoginUsersList Read();

    /// <summary>Changes the current list while no other game can.</summary>
    void Change(Action<SharedLoginUsersList> change);
}
