namespace Pawnhollow.Tests;

public sealed class ContainerTests
{
    private interface IVoice
    {
        string Word { get; }
    }

    [Fact]
    public void Last_binding_wins_over_earlier_and_parent_ones()
    {
        var above = new Container();
        above.Bind<IVoice>().From(new Voice("above"));
        var here = new Container(above);
        Assert.Equal("above", here.Create<Choir>().Voice.Word);
        here.Bind<IVoice>().From(new Voice("here"));
        here.Bind<IVoice>().From(new Voice("last"));
        Assert.Equal("last", here.Create<Choir>().Voice.Word);
        Assert.Equal(["above", "here", "last"], here.All<IVoice>().Select(voice => voice.Word));
    }

    [Fact]
    public void Services_start_in_binding_order_and_end_in_reverse()
    {
        List<string> calls = [];
        var container = new Container();
        container.Bind(calls);
        container.Bind<First>();
        container.Bind<Second>().AsContracts();
        container.Start();
        container.Dispose();
        Assert.Equal(["first started", "second started", "second gone", "first gone", "first late"], calls);
    }

    [Fact]
    public void Container_injects_values_lazies_and_factories()
    {
        var container = new Container();
        container.Bind<Voice>().With("la");
        var rich = container.Create<Rich>(7);
        Assert.Equal((7, "la", "do"), (rich.Number, rich.Lazy.Value.Word, rich.Make("do").Word));
        Assert.Same(rich.Lazy.Value, container.Get<Voice>());
    }

    [Fact]
    public void InjectionException_names_missing_type_and_its_consumer()
    {
        var container = new Container();
        var missing = Assert.Throws<InjectionException>(() => container.Create<Choir>());
        Assert.Contains("Choir", missing.Message);
        Assert.Contains("IVoice", missing.Message);
        container.Bind<Hen>();
        container.Bind<Egg>();
        Assert.Contains("needs itself", Assert.Throws<InjectionException>(container.Get<Hen>).Message);
    }

    private sealed record Voice(string Word) : IVoice;

    private sealed record Choir(IVoice Voice);

    private sealed record Rich(int Number, Lazy<Voice> Lazy, Func<string, Voice> Make);

    private sealed record Hen(Egg Egg);

    private sealed record Egg(Hen Hen);

    private sealed class First(List<string> calls) : IStartable, IDisposable, ILateDisposable
    {
        public void Start() => calls.Add("first started");
        public void Dispose() => calls.Add("first gone");
        public void LateDispose() => calls.Add("first late");
    }

    private sealed class Second(List<string> calls) : IStartable, IDisposable
    {
        public void Start() => calls.Add("second started");
        public void Dispose() => calls.Add("second gone");
    }
}
