namespace Pawnhollow.Family;

/// <summary>Keeps the mail address of the account that is signed in, which a parent can change outside the game.</summary>
public sealed class AccountEmail(IFamilyRecords records, LoginStore store, Log log)
{
    /// <summary>Asks the service for it. Ends with whether it is another one now; without an answer the address of the last login stays.</summary>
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
            log.Info($"The mail address of the account stays as it was: {exception.GetBaseException().Message}");
            return false;
        }
    }
}
