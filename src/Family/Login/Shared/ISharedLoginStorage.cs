namespace Pawnhollow.Family;

/// <summary>Keeps the accounts that all games of the maker on this computer share. Others may read and write them at any moment.</summary>
public interface ISharedLoginStorage
{
    /// <summary>Without any account when there is nothing, or nothing that can be read.</summary>
    SharedLoginUsersList Read();

    /// <summary>Changes what is there now, while no other game does.</summary>
    void Change(Action<SharedLoginUsersList> change);
}
