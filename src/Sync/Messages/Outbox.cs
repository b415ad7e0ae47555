using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Sync;

/// <summary>
/// A queue of messages to a service, stored in a file. A message that does not arrive is sent again with the next one or after the next
/// start, until the service accepts it or refuses it for good. So no request of an adult gets lost, but a message may arrive twice if its
/// response was lost.
/// </summary>
/// <typeparam name="T">A message, as it is stored in the file.</typeparam>
/// <example><code>
/// outbox = new Outbox&lt;Letter&gt;("letters.json", letter => service.Send(letter), game, routineScope);
/// outbox.Send();         // sends what is left from the last session
/// outbox.Add(letter);    // sends in the background
/// </code></example>
public sealed class Outbox<T> where T : class
{
    private readonly string file;
    private readonly Func<T, Task> send;
    private readonly Func<T, bool> isDue;
    private readonly Game game;
    private readonly RoutineScope routineScope;
    private readonly List<T> waiting = [];
    private Routine? sending;
    private bool hasMore;

    /// <param name="file">The name of the file in which messages wait.</param>
    /// <param name="send">Sends a message; throws if it does not arrive.</param>
    /// <param name="game">Gives a message in transit a second to arrive when the game ends.</param>
    /// <param name="routineScope">Runs the delivery in the background.</param>
    /// <param name="isDue">
    /// Returns whether a message can be sent now, for example because its account is signed in. Default: always.
    /// </param>
    public Outbox(string file, Func<T, Task> send, Game game, RoutineScope routineScope, Func<T, bool>? isDue = null)
    {
        (this.file, this.send, this.game, this.routineScope, this.isDue) = (file, send, game, routineScope, isDue ?? (_ => true));
        Load();
        game.Quitting += FinishSending;
    }

    public bool IsSending => sending is { IsRunning: true };

    /// <summary>Messages that have not arrived yet, oldest first.</summary>
    public IReadOnlyCollection<T> Waiting => waiting;

    public void Add(T message)
    {
        waiting.Add(message);
        Save();
        Send();
    }

    /// <summary>Sends all due messages in the background.</summary>
    public void Send()
    {
        hasMore = true;
        if (IsSending) return;
        sending = routineScope.Run(async () =>
        {
            // Messages that are added while a pass fails get another pass.
            while (hasMore && !game.IsEnding)
            {
                hasMore = false;
                await SendAll();
            }
        });
    }

    /// <summary>Changes waiting messages and stores them again.</summary>
    public void Change(Predicate<T> which, Action<T> change)
    {
        var found = waiting.FindAll(which);
        found.ForEach(change);
        if (found.Count > 0) Save();
    }

    /// <summary>Deletes messages for good. Also deletes the backups of a damaged file, which may contain them.</summary>
    public void Forget(Predicate<T> which)
    {
        if (waiting.RemoveAll(which) > 0) Save();
        game.Data.DeleteCopies(file);
    }

    private async Task SendAll()
    {
        while (!game.IsEnding && waiting.Find(message => isDue(message)) is { } oldest && await TrySend(oldest)) Remove(oldest);
    }

    /// <summary>Returns true if the message is done, because it has arrived or was refused. Otherwise the pass ends.</summary>
    private async Task<bool> TrySend(T message)
    {
        try
        {
            await send(message);
            return true;
        }
        catch (ServiceException exception)
        {
            if (ServiceFaults.IsPermanent(exception))
            {
                game.Log.Error($"The service has refused a message in {file} for good, so it was deleted: {exception.Message}");
                return true;
            }
            game.Log.Info($"{waiting.Count} messages wait in {file} and will be sent again: {exception.Message}");
            return !waiting.Contains(message);
        }
        catch (OperationCanceledException exception) when (exception is not RoutineStoppedException)
        {
            // Another user has signed in. Don't rethrow: that would end the routine, which may have to send the messages of that user next.
            return !waiting.Contains(message);
        }
    }

    private void Remove(T message)
    {
        if (waiting.Remove(message)) Save();
    }

    /// <summary>
    /// Called when the game ends. If a message is being sent, delays the exit for a moment: without its response, the message would be sent
    /// again at the next start.
    /// </summary>
    private void FinishSending()
    {
        if (sending is { IsRunning: true }) game.FinishBeforeExit(sending);
        // The empty queue is not on the disk yet, perhaps because that is full. Delete the old file, or its messages would be sent again.
        else if (waiting.Count == 0 && !game.Data.IsFlushed(file)) game.Data.Delete(file);
    }

    /// <summary>Loads the stored messages. If the file is damaged, keeps those before the damage.</summary>
    private void Load()
    {
        try
        {
            if (game.Data.ReadOrProtect(file) is not { } bytes) return;
            using var reader = new JsonTextReader(new StringReader(Encoding.UTF8.GetString(bytes))) { DateParseHandling = DateParseHandling.None };
            foreach (var message in Read(reader)) waiting.Add(message);
        }
        catch (Exception exception) when (exception is JsonException or UnreadableDataException)
        {
            game.Log.Error($"{file} is damaged and was kept as {game.Data.BackUpDamaged(file)}. {waiting.Count} messages were read.");
        }
    }

    private static IEnumerable<T> Read(JsonTextReader reader)
    {
        if (!reader.Read() || reader.TokenType != JsonToken.StartArray) throw new JsonException("Expected a JSON array.");
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
            yield return FieldJsonSerializer.Untyped.Deserialize<T>(JObject.Load(reader).ToString())!;
        if (reader.TokenType != JsonToken.EndArray) throw new JsonException("The JSON array has no end.");
    }

    private void Save() => game.Data.WriteSoon(file, Encoding.UTF8.GetBytes(FieldJsonSerializer.Untyped.Serialize(waiting.ToArray())));
}
