namespace Pawnhollow.Engine;

/// <summary>Positions of all parts of a puppet at one time, and its facial expression.</summary>
internal sealed class Pose
{
    private PuppetRig? puppetRig;
    private PartPose[] parts = [];

    /// <summary>Facial expression set by the clips; null if they set none.</summary>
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

    /// <summary>Adds the movement of a clip at a given time. Ignores tracks for parts that the puppet lacks.</summary>
    /// <param name="time">Time in the clip, in seconds.</param>
    /// <param name="lift">Factor for the height of jumps.</param>
    public void Add(Clip clip, float time, float lift = 1)
    {
        foreach (var track in clip.Parts)
        {
            foreach (var part in puppetRig!.IndexesOf(track.Part)) track.AddTo(ref parts[part], time, track.Part == "all" ? lift : 1);
        }
        Mood = clip.MoodAt(time) ?? Mood;
    }

    /// <summary>Adds <paramref name="share"/> times the difference between two other poses, for blending.</summary>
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
