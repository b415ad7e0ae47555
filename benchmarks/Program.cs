using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Pawnhollow.Benchmarks;

// Prints the median of five runs for each benchmark. Arguments select benchmarks by name: dotnet run -c Release --project benchmarks --
// chess
const int Runs = 5;
const string Alone = "--alone";
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var measured = Assembly.GetExecutingAssembly().GetTypes().SelectMany(type => type.GetMethods(BindingFlags.Public | BindingFlags.Static))
    .Select(method => (Method: method, What: method.GetCustomAttribute<MeasuredAttribute>()!))
    .Where(one => one.What is not null && (args.Length == 0 || args[0] == Alone || args.Any(word =>
        one.What.Name.Contains(word, StringComparison.OrdinalIgnoreCase)
            || one.Method.DeclaringType!.Name.Contains(word, StringComparison.OrdinalIgnoreCase))))
    .ToArray();
if (args is [Alone, var name, var times])
{
    var one = measured.Single(one => one.What.Name == name).Method.CreateDelegate<Func<double>>();
    // Warm up for two seconds, so that the JIT compiler optimises fully. A single run measures memory, which is wanted without a warm-up.
    var start = Stopwatch.StartNew();
    while (times != "1" && start.Elapsed < TimeSpan.FromSeconds(2)) one();
    for (var i = 0; i < int.Parse(times); i++) Console.WriteLine(one());
    return 0;
}
#if DEBUG
Console.WriteLine("This is a debug build: add -c Release for figures that count.");
#endif
var width = measured.Length == 0 ? 0 : measured.Max(one => one.What.Name.Length);
Console.WriteLine($"{"What".PadRight(width)} | {"Median",9} | {"Limit",9} |");
Console.WriteLine($"{new string('-', width)} | {new string('-', 9)} | {new string('-', 9)} |");
var missed = 0;
foreach (var (_, what) in measured)
{
    // Measure memory in a new process each time, because it is not always given back. CPU usage is measured over many seconds and needs
    // no warm-up.
    var figures = what.Unit is "MB" or "%" ? Enumerable.Range(0, Runs).SelectMany(_ => Measure(what.Name, 1)) : Measure(what.Name, Runs);
    var median = figures.Order().ElementAt(Runs / 2);
    if (median > what.Limit) missed++;
    Console.WriteLine(
        $"{what.Name.PadRight(width)} | {median,9:0.###} | {what.Limit,9:0.###} | {what.Unit}{(median > what.Limit ? "  MISSED" : "")}");
}
return missed == 0 ? 0 : 1;

// Runs the benchmark in its own process, without memory left over from others.
static double[] Measure(string name, int times)
{
    using var process = Process.Start(
        new ProcessStartInfo("dotnet", [Assembly.GetExecutingAssembly().Location, Alone, name, $"{times}"]) { RedirectStandardOutput = true })!;
    var printed = process.StandardOutput.ReadToEnd();
    process.WaitForExit();
    return process.ExitCode == 0
        ? [.. printed.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => double.Parse(line, CultureInfo.InvariantCulture))]
        : throw new InvalidOperationException($"\"{name}\" could not be measured.");
}
