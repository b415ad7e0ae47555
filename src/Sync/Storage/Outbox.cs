using System.Net;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Sync;

/// <summary>
/// Sends messages to a service, each once and one after the other. What does not arrive waits in a file, and is sent with the next message or after
/// the next start.
/// </summary>
/// <typeparam name="T">A message, as it waits in the file.</typeparam>
public sealed class Outbox<T>
{
    /// <summary>So a service says that it will never take this message. It must not keep back those behind it.</summary>
    private static readonly HttpStatusCode[] Refusals =
        [HttpStatusCode.BadRequest, HttpStatusCode.Forbidden, HttpStatusCode.RequestEntityTooLarge, HttpStatusCode.UnprocessableEntity];

    private readonly string file;
    private readonly Func<T, Task> send;
    private readonly Func<T, bool> isDue;
    private readonly Game game;
    private readonly Routines routines;
    private readonly List<T> waiting = [];
    private Routine? sending;
    private bool hasMore;
    private bool isEnding;

    /// <param name="file">The name of its file.</param>
    /// <param name="send">Sends a message. It fails when that does not arrive.</param>
    /// <param name="game">When it ends, what is on its way still has a second.</param>
    /// <param name="routines">Sends behind the game.</param>
    /// <param name="isDue">Whether a message can be sent now; without it, each can.</param>
    public Outbox(string file, Func<T, Task> send, Game game, Routines routines, Func<T, bool>? isDue = null)
    {
        (this.file, this.send, this.game, this.routines, this.isDue) = (file, send, game, routines, isDue ?? (_ => true));
        Load();
        game.Quitting += End;
    }

    /// <summary>The oldest one first.</summary>
    public IReadOnlyCollection<T> Waiting => waiting;

    public void Add(T message)
    {
        waiting.Add(message);
        Save();
        Send();
    }

    /// <summary>Sends all that is due, if it is not doing so already.</summary>
    public void Send()
    {
        hasMore = true;
        if (sending is { IsRunning: true }) return;
        sending = routines.Run(async () =>
        {
            // What comes while a pass fails deserves a pass of its own.
            while (hasMore && !isEnding)
            {
                hasMore = false;
                await SendAll();
            }
        });
    }

    /// <summary>Changes messages that wait.</summary>
    public void Change(Predicate<T> which, Action<T> change)
    {
        var found = waiting.FindAll(which);
        found.ForEach(change);
        if (found.Count > 0) Save();
    }

    /// <summary>Deletes messages for good, also from the copies of the file.</summary>
    public void Forget(Predicate<T> which)
    {
        if (waiting.RemoveAll(which) > 0) Save();
        game.Data.DeleteCopies(file);
    }

    private async Task SendAll()
    {
        while (!isEnding && waiting.Find(isDue.Invoke) is { } oldest && await IsDone(oldest))
        {
            waiting.Remove(oldest);
            Save();
        }
    }

    private async Task<bool> IsDone(T message)
    {
        try
        {
            await send(message);
            return true;
        }
        catch (ServiceException exception)
        {
            // A filter that lets no request out answers with pages, and not for the service.
            if (SynchronizationException.CauseOf<WebRequestException>(exception) is { Failure: WebFailure.Protocol } answer
                && Refusals.Contains((HttpStatusCode)answer.StatusCode))
            {
                game.Log.Error($"The service never takes this message of {file}, so it is let go: {exception.Message}");
                return true;
            }
            game.Log.Info($"{waiting.Count} messages wait in {file} for the next time: {exception.Message}");
            return false;
        }
    }

    /// <summary>What is on its way may arrive, so that it is not sent again at the next start.</summary>
    private void End()
    {
        isEnding = true;
        if (sending is { IsRunning: true }) game.Finish(sending);
        // A full disk takes no shorter list, but it lets go of the old one. It may be so full that this was not noticed yet.
        else if (waiting.Count == 0 && !game.Data.IsSafe(file)) game.Data.Delete(file);
    }

    /// <summary>Of a damaged file, those count that stand before the damage.</summary>
    private void Load()
    {
        try
        {
            if (game.Data.ReadOrLeave(file) is not { } bytes) return;
            using var reader = new JsonTextReader(new StringReader(Encoding.UTF8.GetString(bytes))) { DateParseHandling = DateParseHandling.None };
            foreach (var one in Read(reader)) waiting.Add(one);
        }
        catch (Exception exception) when (exception is JsonException or UnreadableDataException)
        {
            game.Log.Error($"{file} is damaged and was kept as {game.Data.KeepCopy(file)}. {waiting.Count} messages were read.");
        }
    }

    private static IEnumerable<T> Read(JsonTextReader reader)
    {
        if (!reader.Read() || reader.TokenType != JsonToken.StartArray) throw new JsonException("It is no list.");
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
            yield return FieldJsonSerializer.Plain.Deserialize<T>(JObject.Load(reader).ToString())!;
        if (reader.TokenType != JsonToken.EndArray) throw new JsonException("It has no end.");
    }

    private void Save() => game.Data.WriteSoon(file, Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(waiting.ToArray())));
}
