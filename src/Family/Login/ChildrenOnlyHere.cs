namespace Pawnhollow.Family;

/// <summary>
/// The children who have played or were named here, but are not in the account of the signed-in parent. Nothing happens to those whom the parent does not
/// choose, and the page of each child offers the same later.
/// </summary>
public sealed class ChildrenOnlyHere(IProfileManager children, AccountProfiles profiles, FamilyLoginAccessController login, SharedKeystore keystore,
    UnnamedProfiles unnamed, ProfileFiles files, RoutineScope routineScope)
{
    /// <summary>Empty if no parent is signed in.</summary>
    public IReadOnlyList<IProfile> All => login.HasNamedAccount ? unnamed.FindUsedOutside(login.CurrentUserId) : [];

    /// <summary>Lets the parent tap the faces of those who belong to the account, unless there are none.</summary>
    /// <param name="ask">Shows the question. Returns null if the game has begun, so that nobody can answer it.</param>
    public async Task Ask(Func<Sheet<bool>, Task<bool?>> ask)
    {
        var (account, found, chosen) = (login.CurrentUserId, All, new HashSet<string>());
        if (found.Count == 0) return;
        var others = string.Join(", ", found.Where(child => child.HasParent).Select(child => NameValidator.Shorten(children.Describe(child).Name)));
        var question = new Question("Login.OnlyHere.Message", login.AccountName)
        {
            Title = "Login.OnlyHere.Title",
            MoreParagraphs = others.Length == 0 ? [] : [("Login.OnlyHere.Others", others)],
            Profiles = [.. found.Select(child => children.Describe(child) with { Crowns = files.CrownsOf(child) })],
            Chosen = chosen,
            Yes = "Account.Add.Yes",
            No = "Login.OnlyHere.None",
        };
        if (await ask(question) == true && login.CurrentUserId == account) Add(found.Where(child => chosen.Contains(child.Id)));
    }

    /// <summary>
    /// Lets children join the account, unless its login has ended since they were chosen. The upload goes on in the background, also at the next start.
    /// </summary>
    public void Add(params IEnumerable<IProfile> joining)
    {
        foreach (var child in All.Where(joining.Contains))
        {
            child.AssignTo(login.CurrentUserId);
            children.Update(child);
        }
        profiles.JoinInBackground();
        // Other games may use the account as soon as all children here belong to it.
        _ = routineScope.Run(() => keystore.Share());
    }
}
