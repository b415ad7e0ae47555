using Pawnhollow.Backend;
using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>
/// Deletes children for good, first in their account. A grown-up who does not wait for that sees nothing more of them, whoever signs in and however
/// often the game begins anew: the account is asked again until it has taken it. Only when it refuses, the child is there again with all that it
/// has, and the next grown-up is told.
/// </summary>
public sealed class DeletedChildren : IStarted
{
    public const string UsualKey = "deletedChildren";

    private const string Late = "late-delete";

    private readonly IProfileManager children;
    private readonly IProfileService service;
    private readonly IProfileSessionManager sessions;
    private readonly LeftChildren left;
    private readonly Func<IProfile, IProfileStateManager> createStateManager;
    private readonly Screens screens;
    private readonly Routines routines;
    private readonly Outbox<DeletedChild> outbox;

    public DeletedChildren(IProfileManager children, IProfileService service, IProfileSessionManager sessions, LeftChildren left,
        Func<IProfile, IProfileStateManager> createStateManager, Screens screens, Game game, DataFolder folder, Routines routines, string key = UsualKey)
    {
        (this.children, this.service, this.sessions, this.left) = (children, service, sessions, left);
        (this.createStateManager, this.screens, this.routines) = (createStateManager, screens, routines);
        outbox = new Outbox<DeletedChild>($"{key}.json", DeleteThere, game, routines, one => one.Account == service.Account, folder);
        outbox.Refused += Return;
        outbox.Changed += Hide;
        left.StaysAway = child => Ids.Contains(child.Id);
    }

    /// <summary>All that a child had here is gone.</summary>
    public event Action<IProfile>? Deleted;

    public void Started() => Hide();

    /// <summary>Those whom a grown-up has deleted, though their account may still name them.</summary>
    public IReadOnlyList<string> Ids => [.. outbox.Waiting.Select(one => one.Id)];

    /// <summary>
    /// Deletes a child in its account, and then here. Fails when the account does not take that while the grown-up waits. Then the child
    /// stays, and it is not tried again.
    /// </summary>
    public Task Delete(IProfile child, Attempt? attempt) => outbox.Deliver(new DeletedChild { Id = child.Id, Account = service.Account }, attempt);

    /// <summary>Asks the account that is signed in for all that it has not taken yet.</summary>
    public void SendAgain()
    {
        Hide();
        outbox.Send();
    }

    /// <summary>The same for a grown-up who is about to sign out. Fails when the account does not take it now.</summary>
    public Task SendNow(CancellationToken token) => outbox.SendNow(token);

    /// <summary>
    /// Tells that an account is gone. The wishes for its children go on to its heir. Without one no server knows these children, so they
    /// are deleted here at once.
    /// </summary>
    public void HandOn(string account, string heir)
    {
        if (heir.Length > 0) outbox.Change(one => one.Account == account, one => one.Account = heir);
        else _ = routines.Run(async () =>
        {
            foreach (var one in outbox.Waiting.Where(one => one.Account == account).ToArray())
            {
                await DeleteHere(Find(one));
                outbox.Forget(other => other == one);
            }
        });
    }

    /// <summary>Deletes a child of whom no server knows, or no longer.</summary>
    public async Task DeleteHere(IProfile child)
    {
        using (var states = createStateManager(child)) await states.SetState(null);
        left.Forget(child);
        if (children.Contains(child)) children.Remove(child);
        Deleted.Raise(child);
    }

    private IProfile Find(DeletedChild one) => children.Get(one.Id) ?? left.Find(one.Id) ?? new Profile(one.Id, "");

    /// <summary>Puts aside the children for whom no grown-up waits any more. A child who plays is not taken out of its game.</summary>
    private void Hide()
    {
        foreach (var one in outbox.Waiting.Where(one => !outbox.IsAwaited(one)).ToArray())
        {
            if (children.Get(one.Id) is { } child && !sessions.IsPlaying(child)) left.SendAway(child);
        }
    }

    private async Task DeleteThere(DeletedChild one)
    {
        await service.Delete(new Profile(one.Id, ""));
        // Somebody else's account knows nothing of the child, and says that it is gone.
        if (service.Account != one.Account) throw new LoginAccessException("Another account has signed in before it was known whether the child is deleted.");
        var child = Find(one);
        screens.News.Forget(Late, NameRule.Shorten(child.Nickname), one.Account);
        if (outbox.IsAwaited(one) || !sessions.IsPlaying(child)) await DeleteHere(child);
    }

    private void Return(DeletedChild one)
    {
        var child = Find(one);
        screens.News.Add(Late, NameRule.Shorten(child.Nickname), one.Account);
        if (child.Account != service.Account || children.Contains(child)) return;
        children.MakeRoomFor(children.Count + 1);
        children.Add(child);
    }
}
