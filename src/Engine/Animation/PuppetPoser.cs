namespace Pawnhollow.Engine;

/// <summary>Applies the clips of an animator to a puppet, and blends from one clip to the next.</summary>
internal sealed class PuppetPoser(Puppet puppet)
{
    /// <summary>Duration of the blend between two clips, in seconds.</summary>
    private const float BlendTime = 0.25f;

    private readonly Pose pose = new();
    private readonly Pose before = new();
    private readonly Pose start = new();
    private float sinceChange = BlendTime;

    public string Drawing => puppet.Drawing;

    public Clip? Find(string clip) => puppet.Game.PuppetRigs.FindClip(clip, puppet.Appearance);

    /// <summary>Starts the blend to another clip: the difference between the current pose and the clip's first pose fades out.</summary>
    public void Change(Clip next)
    {
        before.CopyFrom(pose);
        start.Begin(puppet.PuppetRig);
        start.Add(next, 0);
        sinceChange = 0;
    }

    public void Show(Playback main, List<Playback> added, float delta)
    {
        sinceChange += delta;
        pose.Begin(puppet.PuppetRig);
        pose.Add(main.Clip, main.Time, 1 / main.SpeedFactor);
        if (sinceChange < BlendTime) pose.AddDifference(before, start, 1 - KeyframeCurve.SineInOut(sinceChange, 0, 1, BlendTime));
        puppet.Pose.CopyFrom(pose);
        foreach (var playback in added) puppet.Pose.Add(playback.Clip, playback.Time);
    }
}
