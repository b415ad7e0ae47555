using Pawnhollow.Backend;
using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>
/// Deletes children for good, first in their account. A grown-up who does not wait for that sees nothing more of them, whoever signs in and however
/// often the game begins anew: the account is asked again until it has taken it. Only when it refuses, the child is there again with all that it
/// has, and the next grown-up is told.
/// </summary>
public sealed class PendingDeletions : IStartable
{
    public const string UsualKey = "deletedChildren";

    private const string Late = "late-delete";

    private readonly IProfileManager children;
    private readonly IProfileService service;
    private readonly IProfileSessionManager sessions;
    private readonly ProfileArchive archive;
    private readonly Func<IProfile, IProfileStateManager> createStateManager;
    private readonly Screens screens;
    private readonly RoutineScope routineScope;
    private readonly Outbox<PendingDeletion> outbox;

    public PendingDeletions(IProfileManager children, IProfileService service, IProfileSessionManager sessions, ProfileArchive archive,
        Func<IProfile, IProfileStateManager> createStateManager, Screens screens, Game game, DataFolder folder, RoutineScope routineScope, string key = UsualKey)
    {
        (this.children, this.service, this.sessions, this.archive) = (children, service, sessions, archive);
        (this.createStateManager, this.screens, this.routineScope) = (createStateManager, screens, routineScope);
        outbox = new Outbox<PendingDeletion>($"{key}.json", DeleteThere, game, routineScope, one => one.Account == service.Account, folder);
        outbox.Refused += Return;
        outbox.Changed += ArchivePending;
        archive.IsExcluded = child => Ids.Contains(child.Id);
    }

    /// <summary>All that a child had here is gone.</summary>
    public event Action<IProfile>? Deleted;

    public void Start() => ArchivePending();

    /// <summary>Those whom a grown-up has deleted, though their account may still name them.</summary>
    public IReadOnlyList<string> Ids => [.. outbox.Waiting.Select(one => one.Id)];

    /// <summary>
    /// Deletes a child in its account, and then here. Fails when the account does not take that while the grown-up waits. Then the child
    /// stays, and it is not tried again.
    /// </summary>
    public Task Delete(IProfile child, PendingOperation? pendingOperation) => outbox.Deliver(new PendingDeletion { Id = child.Id, Account = service.Account }, pendingOperation);

    /// <summary>Asks the account that is signed in for all that it has not taken yet.</summary>
    public void Retry()
    {
        ArchivePending();
        outbox.Send();
    }

    /// <summary>The same for a grown-up who is about to sign out. Fails when the account does not take it now.</summary>
    public Task Flush(CancellationToken token) => outbox.Flush(token);

    /// <summary>
    /// Tells that an account is gone. The wishes for its children go on to its heir. Without one no server knows these children, so they
    /// are deleted here at once.
    /// </summary>
    public void Reassign(string account, string heir)
    {
        if (heir.Length > 0) outbox.Change(one => one.Account == account, one => one.Account = heir);
        else _ = routineScope.Run(async () =>
        {
            foreach (var one in outbox.Waiting.Where(one => one.Account == account).ToArray())
            {
                await DeleteLocally(Find(one));
                outbox.Forget(other => other == one);
            }
        });
    }

    /// <summary>Deletes a child of whom no server knows, or no longer.</summary>
    public async Task DeleteLocally(IProfile child)
    {
        using (var states = createStateManager(child)) await states.SetState(null);
        archive.Forget(child);
        if (children.Contains(child)) children.Remove(child);
        Deleted.Raise(child);
    }

    private IProfile Find(PendingDeletion one) => children.Get(one.Id) ?? archive.Find(one.Id) ?? new Profile(one.Id, "");

    /// <summary>Puts aside the children for whom no grown-up waits any more. A child who plays is not taken out of its game.</summary>
    private void ArchivePending()
    {
        foreach (var one in outbox.Waiting.Where(one => !outbox.IsAwaited(one)).ToArray())
        {
            if (children.Get(one.Id) is { } child && !sessions.IsPlaying(child)) archive.Archive(child);
        }
    }

    private async Task DeleteThere(PendingDeletion one)
    {
        await service.Delete(new Profile(one.Id, ""));
        // Somebody else's account knows nothing of the child, and says that it is gone.
        if (service.Account != one.Account) throw new LoginAccessException("Another account has signed in before it was known whether the child is deleted.");
        var child = Find(one);
        screens.News.Forget(Late, NameValidator.Shorten(child.Nickname), one.Account);
        if (outbox.IsAwaited(one) || !sessions.IsPlaying(child)) await DeleteLocally(child);
    }

    private void Return(PendingDeletion one)
    {
        var child = Find(one);
        screens.News.Add(Late, NameValidator.Shorten(child.Nickname), one.Account);
        if (child.Account != service.Account || children.Contains(child)) return;
        children.MakeRoomFor(children.Count + 1);
        children.Add(child);
    }
}
