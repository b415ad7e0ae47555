namespace Pawnhollow.Tests;

public sealed class FlowTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> shown = [];
    private readonly Dictionary<string, Queue<string>> triggers = [];

    public void Dispose() => game.Dispose();

    /// <summary>`screens` lists the screens with the trigger that each one requests; "+" passes the gate, "-" fails it.</summary>
    [Theory]
    [InlineData("mail:next profile:done", "mail profile")]
    [InlineData("mail:parents gate:+ account:more extra:back mail:next profile:done", "mail gate account extra mail profile")]
    [InlineData("mail:parents gate:- mail:parents gate:+ account:back mail:parents gate:+ account:done", "mail gate mail gate account mail gate account")]
    [InlineData("mail:parents gate:nothing mail:next profile:done", "mail gate mail profile")]
    // A nested state machine ends at its end state or by a transition of its own. The gate before it can fail, too.
    [InlineData("mail:school class:next pupils:done profile:done", "mail class pupils profile")]
    [InlineData("mail:school class:leave mail:next profile:done", "mail class mail profile")]
    [InlineData("mail:office gate:- mail:office gate:+ safe:done", "mail gate mail gate safe")]
    [InlineData("mail:school class:secret gate:- class:leave mail:next profile:done", "mail class gate class mail profile")]
    // Screens that request no trigger, or one that leads nowhere, run again.
    [InlineData("mail:nothing mail:next profile:done", "mail mail profile")]
    public void FlowController_follows_requested_triggers(string screens, string expected)
    {
        var ended = false;
        var controller = new FlowController(Flow(), new ParentalGate(() => Screen("gate")));
        controller.FlowEnded += () => ended = true;
        foreach (var (name, trigger) in screens.Split(' ').Select(screen => (screen.Split(':')[0], screen.Split(':')[1])))
        {
            if (!triggers.TryGetValue(name, out var queue)) triggers[name] = queue = new();
            queue.Enqueue(trigger switch { "+" => ParentalGate.Success, "-" => ParentalGate.Fail, "nothing" => "", _ => trigger });
        }
        game.Add(controller);
        game.Until(() => ended);
        Assert.Equal(expected, string.Join(' ', shown));
        Assert.DoesNotContain(controller.GameObject.Children, screen => screen.Active);
        game.ExpectNoFailures();
    }

    [Fact]
    public void ParentalGate_supports_custom_triggers()
    {
        var gate = new ParentalGate(() => Screen("gate")) { SuccessTrigger = "grown", FailTrigger = "small" };
        triggers["mail"] = new(["parents", "parents"]);
        triggers["gate"] = new(["small", "grown"]);
        triggers["account"] = new(["done"]);
        game.Add(new FlowController(Flow(), gate));
        game.Until(() => shown.Count == 5);
        Assert.Equal(["mail", "gate", "mail", "gate", "account"], shown);
        game.ExpectNoFailures();
    }

    [Fact]
    public void FlowController_repeats_screen_after_failure()
    {
        var controller = game.Add(new FlowController(Flow(), new ParentalGate(() => Screen("gate"))));
        triggers["mail"] = new(["fails", "nowhere", "next"]);
        game.Until(() => shown.Count == 4);
        Assert.Equal(["mail", "mail", "mail", "profile"], shown);
        Assert.Equal("profile", Assert.Single(controller.GameObject.Children, screen => screen.Active).Name);
        Assert.Equal(2, game.Failures.Count());
    }

    /// <summary>The test activates each trigger from outside of the flow, in place of a button on a screen.</summary>
    [Fact]
    public void ActivateTrigger_ends_current_screen()
    {
        var controller = game.Add(new FlowController(Flow(), new ParentalGate(() => Screen("gate"))));
        foreach (var trigger in (string[])["parents", ParentalGate.Success, "back", "next"])
        {
            game.Wait(0.2);
            game.RunOnMainThread(() => controller.ActivateTrigger(trigger));
        }
        game.Until(() => controller.Current?.Name == "profile");
        Assert.Equal(["mail", "gate", "account", "mail", "profile"], shown);
        game.ExpectNoFailures();
    }

    [Fact]
    public void ActivateTrigger_works_while_screen_appears()
    {
        var gate = new ParentalGate(() => Screen("gate"));
        var flow = Flow();
        var controller = new FlowController(flow, gate);
        gate.Entered += () => controller.ActivateTrigger(ParentalGate.Success);
        ((FlowState)flow.States[0]).Entered += _ => controller.ActivateTrigger("parents");
        game.Add(controller);
        game.Wait(0.2);
        Assert.Equal("account", controller.Current?.Name);
        game.ExpectNoFailures();
    }

    [Fact]
    public void StateMachine_lists_triggers_of_all_its_states()
    {
        var (mail, profile) = (State("mail"), State("profile"));
        mail.On("next", profile).On("next", mail);
        var flow = new StateMachine("Welcome", mail, new StateMachine("school", profile.On("back", mail)).On("leave", mail));
        Assert.Equal(["done", "next", "next", "leave", "back"], flow.On("done", new StateEnd()).Triggers);
    }

    private StateMachine Flow()
    {
        var end = new StateEnd();
        var (mail, profile) = (State("mail"), State("profile"));
        var (account, extra) = (State("account", true), State("extra", true));
        var (first, pupils, secret) = (State("class"), State("pupils"), State("secret", true));
        first.On("next", pupils).On("secret", secret);
        pupils.On("done", end);
        var school = new StateMachine("school", first, pupils, secret);
        school.On("leave", mail).On("done", profile);
        var office = new StateMachine("office", State("safe", true).On("done", end));
        office.On("done", end);
        mail.On("next", profile).On("parents", account).On("school", school).On("office", office);
        profile.On("done", end);
        account.On("back", mail).On("more", extra).On("done", end);
        extra.On("back", mail);
        return new StateMachine("Welcome", mail, profile, account, extra, school, office);
    }

    private FlowState State(string name, bool isGated = false) => new(name, () => Screen(name)) { IsParentalGateNeeded = isGated };

    private GameObject Screen(string name) => new(name, new ScriptedScreen(shown, name, triggers));

    /// <summary>Records that it was shown, then requests the next trigger given by the test.</summary>
    private sealed class ScriptedScreen(List<string> shown, string name, Dictionary<string, Queue<string>> triggers) : Component, IRunnable
    {
        public async Task Run(ITriggerHandler handler)
        {
            Assert.True(GameObject.IsActiveInTree);
            shown.Add(name);
            await Seconds(0.1);
            if (!triggers.TryGetValue(name, out var queue)) await Until(() => false);
            var trigger = queue!.Dequeue();
            if (trigger == "fails") throw new IOException("No answer.");
            handler.TriggerRequested = trigger;
        }
    }
}
