using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>
/// Introduces the chosen rival in a bubble that points at it: the name, and icons that fill to show how well it attacks, defends and looks
/// ahead.
/// </summary>
internal sealed class ChallengerViewer : Group
{
    private const float NameWidth = 212;
    private const float SkillSize = 50;
    private const double FillingTime = 0.5;

    private static readonly string[] Skills = ["interface/match#attacks", "interface/match#defends", "interface/match#looks-ahead"];

    private readonly Label name = new Label(name: "Name") { SmallestSize = 22 }.Sized(NameWidth, 32);
    private readonly Image[] skills = [.. Skills.Select(skill => new Image(skill) { Filled = 0, FillFrom = FillFrom.Bottom }.Fill())];

    public ChallengerViewer() : base("Rival")
    {
        var icons = Skills.Zip(skills, (skill, filled) =>
            new Group().Sized(SkillSize, SkillSize).Holding(new Image(skill + "-missing").Fill(), filled));
        this.Sized(0, 0).Add(new Bubble(new Column(2).Holding(name, new Row(14).Holding(icons))).At(Anchor.Bottom));
        GameObject.Active = false;
    }

    /// <summary>The rival to introduce. Without one, the bubble is hidden.</summary>
    public Challenger? Challenger
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            GameObject.Active = value is not null;
            Introduce();
        }
    }

    protected override void OnEnabled() => Introduce();

    private void Introduce()
    {
        StopRoutines();
        if (Challenger is not { } rival || !IsActive) return;
        name.Localized(rival.Name + ".label");
        _ = Run(() => All(skills.Zip(rival.Stats, Fill)));
    }

    private static async Task Fill(Image skill, float to)
    {
        var from = skill.Filled;
        await RealTween(FillingTime, Ease.QuadIn, t => skill.Filled = from + (to - from) * t);
    }
}
