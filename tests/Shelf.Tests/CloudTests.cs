using System.Reflection;
using System.Text;
using System.Web;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

public sealed class CloudTests
{
    [Fact]
    public void MetadataResult_parses_known_fields()
    {
        var notes = new MetadataResult(new Dictionary<string, string>
        {
            ["etag"] = "0x1",
            ["createdon"] = "Tue, 03 Mar 2026 07:00:00 GMT",
            ["last-modified"] = "Wed, 04 Mar 2026 07:00:00 GMT",
            ["data_generation"] = "7",
        });
        Assert.Equal(("0x1", 7, new DateTime(2026, 3, 3, 7, 0, 0)), (notes.GetETag(), notes.GetDataGeneration(), notes.GetCreatedOnDateTime()));
        Assert.Throws<KeyNotFoundException>(notes.GetAppVersion);
        Assert.Equal(["etag", "data_generation"], notes.CleanManagedMetadataFields().Metadata.Keys);
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", MD5Utility.CalculateHexEncodedMD5Hash(Encoding.UTF8.GetBytes("abc")));
    }

    [Fact]
    public void CommitEqualityComparer_compares_whole_content()
    {
        var comparer = new CommitEqualityComparer();
        var (one, same, other) = (Make("a", "b"), Make("a", "b"), Make("b", "a"));
        Assert.Equal((true, false), (comparer.Equals(one, same), comparer.Equals(one, other)));
        Assert.Equal(comparer.GetHashCode(one), comparer.GetHashCode(same));

        static Commit Make(params string[] names) => new([1, 2], names.ToDictionary(name => name));
    }

    [Fact]
    public void SynchronizationException_clone_ignores_later_changes()
    {
        var fault = new SynchronizationException(SynchronizationState.None, new CloudStorageNetworkException("Request timeout")) { RecoverAttempts = 4 };
        var kept = fault.Clone();
        fault.RecoverAttempts++;
        Assert.Equal((fault.State, fault.InnerException, 4), (kept.State, kept.InnerException, kept.RecoverAttempts));
    }

    [Fact]
    public void GetStateStream_returns_state_only_after_change()
    {
        using var game = new TestGame();
        using var synchronizer = new ProfileSynchronizerStub(game.Game.Services.Create<SynchronizerServices>());
        using var end = new CancellationTokenSource();
        var received = new List<SynchronizationState>();
        Task? listening = null;
        game.RunOnMainThread(() => listening = Listen());
        game.Wait(0.2);
        Assert.Empty(received);
        for (var i = 0; i < 2; i++) game.RunToEnd(() => synchronizer.Synchronize(synchronizer.State));
        game.Wait(0.2);
        Assert.Equal([SynchronizationState.Synchronized], received);
        end.Cancel();
        game.Wait(0.2);
        Assert.True(listening!.IsCanceled);

        async Task Listen()
        {
            await foreach (var state in synchronizer.GetStateStream(end.Token)) received.Add(state);
        }
    }

    [Theory]
    [InlineData(StagingPhase.Local, "http://localhost/")]
    [InlineData(StagingPhase.Development, "https://trial.example/")]
    [InlineData(StagingPhase.Production, "https://cloud.example/")]
    public void CloudStorageConfig_selects_address_by_staging_phase(StagingPhase phase, string expected)
    {
        var written = FieldJsonSerializer.Untyped.Serialize(new CloudStorageConfig
        {
            StagingPhase = phase,
            LocalUri = "http://localhost/",
            DevelopmentUri = "https://trial.example/",
            ProductionUri = "https://cloud.example/",
        });
        Assert.Equal(expected, FieldJsonSerializer.Untyped.Deserialize<CloudStorageConfig>(written)!.Uri);
    }

    [Fact]
    public async Task SynchronizedAddAndSelect_selects_added_profile()
    {
        var children = new ProfileManager(4) { new Profile("emil", "Emil"), new Profile("nora", "Nora") };
        var sync = DispatchProxy.Create<ISyncProfileManager, SyncProfileManagerProxy>();
        ((SyncProfileManagerProxy)(object)sync).Children = children;
        var mia = new Profile("mia", "Mia");
        Assert.Equal(mia, await sync.SynchronizedAddAndSelect(children, mia));
        Assert.Equal(mia, children.Current);
    }

    [Fact]
    public void Query_string_is_written_without_excluded_keys()
    {
        var query = HttpUtility.ParseQueryString("?who=Nora+%C3%98&who=Emil&alone&page=2&__VIEWSTATE1=x");
        Assert.Equal("who=Nora+%c3%98&who=Emil&alone&__VIEWSTATE1=x", query.ToText(excludeKeys: "page"));
        Assert.Equal("who=Nora Ø&who=Emil&alone&page=2", query.ToText(urlEncoded: false, "__VIEWSTATE"));
    }

    [Fact]
    public void CappedQueue_removes_oldest_item_when_full()
    {
        var (queue, full) = (CappedQueue<string>.Of(2, ["a", "b", "c"]), 0);
        Assert.Equal(["a", "b"], queue);
        queue.CapacityReached += () => full++;
        queue.AddRange(["b", "b"]);
        Assert.Equal(("b", 2, "b", 1), (queue.Peek(), full, queue.Dequeue(), queue.Count));
        Assert.Throws<InvalidOperationException>(() => queue.Dequeue(2));
        Assert.Empty(queue);
        // A handler can send all items before the oldest one is lost.
        queue.CapacityReached += () => queue.Remove([.. queue]);
        queue.AddRange(["c", "d", "e"]);
        Assert.Equal(["e"], queue);
    }

    /// <summary>Implements only the method that adds a profile.</summary>
    public class SyncProfileManagerProxy : DispatchProxy
    {
        public required IProfileManager Children { get; set; }

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            Assert.Equal(nameof(ISyncProfileManager.SynchronizedAdd), method?.Name);
            var child = (IProfile)arguments![0]!;
            Children.Add(child);
            return Task.FromResult(child);
        }
    }
}
