using System.Net;
using System.Net.Http;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Tells the service of the family what its children have reached, one after the other. What does not arrive waits in a file, until the next
/// milestone or the next start. It is told only with the login of the child's own account: until that is back, it waits as the child does.
/// </summary>
public sealed class TivoroEventManager(BackendSettings backend, AccountRequests requests, FamilyLoginAccessController login, Session session,
    IProfileManager children, ISyncProfileManager sync, AppInfo app, Game game, Routines routines) : IMilestoneEvents, IStarted
{
    /// <summary>In seconds. Play does not wait for the answer, and giving up too early would send the same again.</summary>
    private const double Patience = 120;

    /// <summary>So a service says that it will never take this event. It must not keep back those behind it.</summary>
    private static readonly HttpStatusCode[] Refusals =
        [HttpStatusCode.BadRequest, HttpStatusCode.Forbidden, HttpStatusCode.RequestEntityTooLarge, HttpStatusCode.UnprocessableEntity];

    private const string ChildId = "profile_id";

    private readonly List<TivoroUserEvent> unsentEvents = [];
    private Routine? sending;
    private bool hasMore;
    private bool isEnding;

    /// <summary>The oldest one first.</summary>
    public IReadOnlyCollection<TivoroUserEvent> UnsentEvents => unsentEvents;

    private string FileName => $"{backend.KeyOf("queuedTivoroEvents")}.json";

    public void Started()
    {
        if (backend.IsOffline) return;
        LoadUnsentEvents();
        // The first account may come long after the first milestone.
        login.OnCurrentUserChanged += _ => TrySendUnsentEvents();
        login.OnAccountGone += HandOn;
        sync.Deleted += Forget;
        game.Quitting += End;
        TrySendUnsentEvents();
    }

    public void TriggerMilestoneEvent(string milestoneName)
    {
        if (backend.IsOffline || children.Current is not { } child) return;
        unsentEvents.Add(CreateUserEvent(milestoneName, child));
        SaveUnsentEvents();
        TrySendUnsentEvents();
    }

    private TivoroUserEvent CreateUserEvent(string milestoneName, IProfile child) => new()
    {
        EventType = "Milestone Reached",
        UserId = child.Account.Length > 0 ? child.Account : session.UserIdOrDefault,
        EventProperties = new()
        {
            [ChildId] = child.Id,
            ["app_name"] = app.BundleId,
            ["milestone_name"] = milestoneName,
            ["player_name"] = child.Nickname,
            ["app_version"] = app.Version,
        },
    };

    /// <summary>One pass at a time, so that nothing is sent twice.</summary>
    private void TrySendUnsentEvents()
    {
        hasMore = true;
        if (sending is { IsRunning: true } || backend.Addresses.Milestones.Length == 0) return;
        sending = routines.Run(async () =>
        {
            // What is reached while a pass fails deserves a pass of its own.
            while (hasMore && !isEnding)
            {
                hasMore = false;
                await SendUnsentEvents();
            }
        });
    }

    private async Task SendUnsentEvents()
    {
        while (!isEnding && unsentEvents.Find(IsOfThisAccount) is { } oldest && await SendEvent(oldest))
        {
            unsentEvents.Remove(oldest);
            SaveUnsentEvents();
        }
    }

    /// <summary>What a child has reached before it had an account belongs to the first one that it gets.</summary>
    private bool IsOfThisAccount(TivoroUserEvent one) => one.UserId == login.CurrentUserId || SessionData.IsDefaultUserId(one.UserId);

    /// <summary>The children of an account that is gone have its heir now, or wait for the next one.</summary>
    private void HandOn(AccountGone gone)
    {
        var theirs = unsentEvents.FindAll(one => one.UserId == gone.Account);
        if (theirs.Count == 0) return;
        foreach (var one in theirs) one.UserId = gone.Heir.Length > 0 ? gone.Heir : session.Data.DefaultUserId;
        SaveUnsentEvents();
    }

    /// <summary>What is deleted of a child is gone from here too.</summary>
    private void Forget(IProfile child)
    {
        if (unsentEvents.RemoveAll(one => one.EventProperties.GetValueOrDefault(ChildId) == child.Id) > 0) SaveUnsentEvents();
        game.Data.DeleteCopies(FileName);
    }

    /// <summary>Whether it is done with.</summary>
    private async Task<bool> SendEvent(TivoroUserEvent tivoroEvent)
    {
        try
        {
            await requests.Ask(HttpMethod.Post, backend.Addresses.Milestones, body: FieldJsonSerializer.Plain.Serialize(tivoroEvent), patience: Patience);
            return true;
        }
        // A filter that lets no request out answers with pages, and not for the service.
        catch (BackendException exception) when (Refusals.Contains(exception.StatusCode)
            && exception.InnerException is WebRequestException { Failure: WebFailure.Protocol })
        {
            game.Log.Error($"The service of the family never takes this milestone, so it is let go: {exception.Message}");
            return true;
        }
        catch (ServiceException exception)
        {
            game.Log.Info($"{unsentEvents.Count} milestones wait for the next time: {exception.Message}");
            return false;
        }
    }

    /// <summary>What is on its way may arrive, so that it is not sent again at the next start.</summary>
    private void End()
    {
        isEnding = true;
        if (sending is { IsRunning: true }) game.Finish(sending);
        // A full disk takes no shorter list, but it lets go of the old one. It may be so full that this was not noticed yet.
        else if (unsentEvents.Count == 0 && !game.Data.IsSafe(FileName)) game.Data.Delete(FileName);
    }

    /// <summary>Of a damaged file, those count that stand before the damage.</summary>
    private void LoadUnsentEvents()
    {
        try
        {
            if (game.Data.ReadOrLeave(FileName) is not { } bytes) return;
            using var reader = new JsonTextReader(new StringReader(Encoding.UTF8.GetString(bytes))) { DateParseHandling = DateParseHandling.None };
            foreach (var one in Read(reader)) unsentEvents.Add(one);
        }
        catch (Exception exception) when (exception is JsonException or UnreadableDataException)
        {
            game.Log.Error($"{FileName} is damaged and was kept as {game.Data.KeepCopy(FileName)}. {unsentEvents.Count} milestones were read.");
        }
    }

    private static IEnumerable<TivoroUserEvent> Read(JsonTextReader reader)
    {
        if (!reader.Read() || reader.TokenType != JsonToken.StartArray) throw new JsonException("It is no list.");
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
            yield return FieldJsonSerializer.Plain.Deserialize<TivoroUserEvent>(JObject.Load(reader).ToString())!;
        if (reader.TokenType != JsonToken.EndArray) throw new JsonException("It has no end.");
    }

    private void SaveUnsentEvents() =>
        game.Data.WriteSoon(FileName, Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(unsentEvents.ToArray())));
}
