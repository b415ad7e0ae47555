namespace Pawnhollow.Tests;

public sealed class CatalogueTests
{
    private readonly List<string> lines = [];
    private readonly Catalogue content;

    public CatalogueTests()
    {
        var log = new Log();
        log.Written += line => lines.Add(line.Message);
        content = new Catalogue(log);
        content.AddPlaceholder(name => new Shell(name, IsReal: false));
    }

    [Fact]
    public void Catalogue_does_not_count_stand_in_as_content()
    {
        content.Add("big shell", new Shell("big shell"));
        var standIn = content.Get<Shell>("small shell");
        Assert.Same(standIn, content.Get<Shell>("small shell"));
        Assert.Equal("There is no Shell \"small shell\".", Assert.Single(lines));
        Assert.Equal((null, false), (content.Find<Shell>("small shell"), content.Has<Shell>("small shell")));
        Assert.Equal(["big shell"], content.All<Shell>().Select(shell => shell.Name));

        // Content may be added after a failed lookup, such as music from a server.
        content.Add("small shell", new Shell("small shell"));
        Assert.True(content.Get<Shell>("small shell").IsReal);
        Assert.Throws<ArgumentException>(() => content.Add("small shell", new Shell("another")));
    }

    private sealed record Shell(string Name, bool IsReal = true);
}
