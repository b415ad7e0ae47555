namespace Pawnhollow.Family;

/// <summary>Keeps the email address of the signed-in account up to date. A parent can change it outside the game.</summary>
public sealed class AccountEmail(IFamilyRecords records, LoginStore store, Log log)
{
    /// <summary>
    /// Fetches the address from the service and returns whether it has changed. Without an answer the stored address stays.
    /// </summary>
    public async Task<bool> Refresh()
    {
        if (store.Data.UserData.User is not { IsStub: false } user) return false;
        try
        {
            var email = await records.GetEmail();
            if (email.Length == 0 || email == user.Email || store.Data.UserData.User != user) return false;
            user.Email = email;
            store.Save();
            return true;
        }
        catch (ServiceException exception)
        {
            log.Info($"Could not fetch the email address of the account, so the stored one stays: {exception.GetBaseException().Message}");
            return false;
        }
    }
}
