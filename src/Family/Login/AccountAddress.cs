namespace Pawnhollow.Family;

/// <summary>Keeps the mail address of the account that is signed in, which a parent can change outside the game.</summary>
public sealed class AccountAddress(IFamilyRecords records, KeptLogin kept, Log log)
{
    /// <summary>Asks the service for it. Ends with whether it is another one now; without an answer the address of the last login stays.</summary>
    public async Task<bool> Refresh()
    {
        if (kept.Data.UserData.User is not { IsStub: false } user) return false;
        try
        {
            var email = await records.GetEmail();
            if (email.Length == 0 || email == user.Email || kept.Data.UserData.User != user) return false;
            user.Email = email;
            kept.Save();
            return true;
        }
        catch (ServiceException exception)
        {
            log.Info($"The mail address of the account stays as it was: {exception.GetBaseException().Message}");
            return false;
        }
    }
}
