/*
 * Runs a seeded random game in which members start routines that disturb other members, and
 * returns a log of what happened. Play adds twenty members, then alternates between a step of the
 * game and Stir, which tops up the crowd and starts another routine. A routine repeats Wait, which
 * awaits one of nine kinds of things, and Act, which does something random to a random member.
 * They share one random generator, so an added, removed or reordered draw changes the whole run of
 * a seed.
 */
namespace Pawnhollow.Tests;

/// <summary>
/// Stress test for routines: objects that randomly start, stop, move, deactivate and destroy each other, and log what they did. Each
/// routine checks that it does not continue after its end.
/// </summary>
internal sealed class Crowd(int seed, int frames)
{
    private readonly List<string> lines = [];
    private readonly List<Member> members = [];
    private Random random = new(seed);
    private TestGame game = null!;
    private int born;

    public List<string> Play()
    {
        random = new Random(seed);
        using (game = new TestGame())
        {
            for (var i = 0; i < 20; i++) game.RunOnMainThread(Add);
            for (var i = 0; i < frames; i++)
            {
                // The second argument varies between 0.001 and 0.031, so that waits end at uneven
                // points.
                game.Step(1, 0.001 + 0.03 * random.NextDouble());
                game.RunOnMainThread(Stir);
            }
            // A routine that awaits a stopped one ends early. That is expected here.
            Assert.DoesNotContain(game.Failures, line => !line.Contains("waited for something that was stopped"));
        }
        return lines;
    }

    /// <summary>Keeps enough objects alive and active. Otherwise all would soon be inactive or destroyed.</summary>
    private void Stir()
    {
        members.Clean();
        if (members.Count < 10) Add();
        Pick().GameObject.Active = true;
        Start(Pick());
    }

    private void Add()
    {
        var member = new Member($"{++born}");
        // The parent is picked before the new member joins the list, so a member can't become its
        // own parent.
        var parent = members.Count > 0 && random.Next(3) == 0 ? Pick().GameObject : null;
        members.Add(member);
        var gameObject = new GameObject(member.Name, member);
        if (parent is null) game.Game.Scenes.PersistentScene.Add(gameObject);
        else parent.Add(gameObject);
        // Has to follow the adding above, since Start ignores members that are not active in the
        // tree.
        Start(member);
    }

    /// <summary>
    /// Needs at least one member, because an empty list has no index 0.
    /// </summary>
    private Member Pick() => members[random.Next(members.Count)];

    private void Start(Member member)
    {
        // Routines start further routines through Act. The limit keeps their number from growing
        // without end.
        if (!member.IsAlive || !member.GameObject.IsActiveInTree || member.Running > 20) return;
        Routine? self = null;
        self = member.Run(async () =>
        {
            member.Running++;
            var isOver = false;
            try
            {
                for (var i = random.Next(1, 9); i > 0; i--)
                {
                    await Wait(member);
                    // The variable self is still null if the routine gets here before Run has
                    // returned, and the pattern accepts that.
                    Assert.False(isOver || self is { WasStopped: true }, $"{member.Name} went on after its end.");
                    Act(member);
                }
            }
            finally
            {
                // Also runs if a wait throws. Otherwise Running would stay too high, and Start
                // would refuse this member in the end.
                isOver = true;
                member.Running--;
                Write(member, "ended");
            }
        });
        member.Last = self;
    }

    private async Task Wait(Member member)
    {
        var what = random.Next(9);
        Write(member, $"waits {what}");
        var rounds = random.Next(1, 5);
        if (what == 0) await Frame();
        if (what == 1) await Seconds(random.NextDouble() / 5);
        if (what == 2) await RealSeconds(random.NextDouble() / 5);
        if (what == 3) await EndOfFrame();
        // With rounds = 1, the first check sees 0 and the second -1, so the wait ends at the
        // second check.
        if (what == 4) await Until(() => --rounds < 0);
        if (what == 5) await Tween(random.NextDouble() / 5, _ => Rarely(member));
        if (what == 6) await Until(() => Rarely(member));
        if (what == 7) await All(Seconds(0.1).AsTask(), Tween(0.05, _ => { }).AsTask());
        if (what < 8) return;
        // Leaves out the member itself, because its last routine may be the one that waits here.
        if (Pick() is { Last: { } other } friend && friend != member) Write(member, $"whole: {await other.Completed()}");
        else await Frame();
    }

    private bool Rarely(Member member)
    {
        if (random.Next(20) > 0) return false;
        Act(member);
        return true;
    }

    private void Act(Member member)
    {
        var (what, other) = (random.Next(12), Pick());
        Write(member, $"does {what} to {other.Name}");
        if (what < 5) Start(other);
        if (what == 5) other.StopRoutines();
        if (what == 6) other.Last?.Stop();
        if (what == 7) other.GameObject.Active = !other.GameObject.Active;
        if (what == 8) other.Enabled = !other.Enabled;
        if (what == 9 && members.Count < 50) Add();
        if (what == 10 && !IsBelow(member.GameObject, other.GameObject)) member.GameObject.MoveTo(other.GameObject);
        if (what == 11 && members.Count > 5) other.GameObject.Destroy();
        members.Clean();
    }

    /// <summary>
    /// Climbs from gameObject to the root. If A is the parent of B, IsBelow(A, B) visits B, then A,
    /// and returns true, so A is not moved into its own child. A destroyed object counts as below
    /// too, which keeps Act from moving it.
    /// </summary>
    private static bool IsBelow(GameObject above, GameObject? gameObject)
    {
        for (; gameObject is not null; gameObject = gameObject.Parent)
        {
            if (gameObject == above) return true;
        }
        return !above.IsAlive;
    }

    private void Write(Member member, string what) => lines.Add($"{game.Game.Clock.Frame} {member.Name} {what}");

    private sealed class Member(string name) : Component
    {
        public string Name => name;

        public Routine? Last { get; set; }

        public int Running { get; set; }
    }
}
