namespace Pawnhollow.Engine;

/// <summary>Where all parts of a puppet are at a moment, and which face it has.</summary>
internal sealed class Pose
{
    private PuppetRig? puppetRig;
    private PartPose[] parts = [];

    /// <summary>The face that the clips ask for.</summary>
    public string? Mood { get; private set; }

    public ref PartPose this[int part] => ref parts[part];

    public void Begin(PuppetRig shape)
    {
        if (puppetRig != shape)
        {
            puppetRig = shape;
            parts = new PartPose[shape.Parts.Count];
        }
        Array.Fill(parts, PartPose.Rest);
        Mood = null;
    }

    /// <summary>Adds what a clip does at this time of it. Parts that the puppet lacks are skipped.</summary>
    /// <param name="clip">The clip.</param>
    /// <param name="time">The time in it.</param>
    /// <param name="lift">How high the puppet jumps, against what is written.</param>
    public void Add(Clip clip, float time, float lift = 1)
    {
        foreach (var track in clip.Parts)
        {
            foreach (var part in puppetRig!.IndexesOf(track.Part)) track.AddTo(ref parts[part], time, track.Part == "all" ? lift : 1);
        }
        Mood = clip.MoodAt(time) ?? Mood;
    }

    /// <summary>Adds a share of the difference between two other poses, part by part.</summary>
    public void AddDifference(Pose more, Pose less, float share)
    {
        if (more.puppetRig != puppetRig || less.puppetRig != puppetRig) return;
        for (var i = 0; i < parts.Length; i++)
        {
            ref var part = ref parts[i];
            ref var a = ref more.parts[i];
            ref var b = ref less.parts[i];
            part.X += (a.X - b.X) * share;
            part.Y += (a.Y - b.Y) * share;
            part.Turn += (a.Turn - b.Turn) * share;
            part.Width += (a.Width - b.Width) * share;
            part.Height += (a.Height - b.Height) * share;
        }
    }

    public void CopyFrom(Pose other)
    {
        puppetRig = other.puppetRig;
        if (parts.Length != other.parts.Length) parts = new PartPose[other.parts.Length];
        other.parts.CopyTo(parts, 0);
        Mood = other.Mood;
    }
}
