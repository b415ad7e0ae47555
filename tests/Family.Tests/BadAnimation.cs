using System.Text.Json;

namespace Pawnhollow.Tests;

/// <summary>Animations whose problems only show when they are drawn.</summary>
internal static class BadAnimation
{
    /// <summary>Thousands of curves, visible for a twentieth of a second every two seconds.</summary>
    public static string SlowForAMoment => JsonSerializer.Serialize(new
    {
        v = "5.7.0",
        fr = 30,
        ip = 0,
        op = 60,
        w = 1280,
        h = 720,
        layers = new[]
        {
            new
            {
                ty = 4,
                ip = 5.2,
                op = 7.3,
                st = 0,
                ks = new { },
                shapes = (object[])
                [
                    new { ty = "sh", ks = new { a = 0, k = new { c = true, v = Scatter(2900, 1280), i = Scatter(2900, 1100), o = Scatter(2900, 900) } } },
                    new { ty = "st", c = new { a = 0, k = new[] { 1, 0, 0, 1 } }, o = new { a = 0, k = 100 }, w = new { a = 0, k = 3 } },
                ],
            },
        },
    });

    private static int[][] Scatter(int count, int size)
    {
        var chance = new Random(size);
        return [.. Enumerable.Range(0, count).Select(_ => new[] { chance.Next(size), chance.Next(720) })];
    }
}
