namespace Pawnhollow.Family;

/// <summary>Lets children come and go with the account to which they belong.</summary>
public sealed class AccountChange(IProfileManager children, FamilyLoginAccessController login) : IStarted
{
    public void Started() => login.OnStubUserLost += Release;

    /// <summary>The children of an account that is gone join the next one.</summary>
    private void Release(string account)
    {
        foreach (var child in children.Where(child => child.Account == account).ToArray())
        {
            child.Forget<ProfileAccount>();
            children.Update(child);
        }
    }
}
