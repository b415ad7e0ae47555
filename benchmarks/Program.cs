using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Pawnhollow.Benchmarks;

// Prints what the game costs, median of five. Words behind the command choose by name: dotnet run -c Release --project benchmarks -- chess
const int Runs = 5;
const string Once = "--once";
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var measured = Assembly.GetExecutingAssembly().GetTypes().SelectMany(type => type.GetMethods(BindingFlags.Public | BindingFlags.Static))
    .Select(method => (Method: method, What: method.GetCustomAttribute<MeasuredAttribute>()!))
    .Where(one => one.What is not null && (args.Length == 0 || args[0] == Once || args.Any(word =>
        one.What.Name.Contains(word, StringComparison.OrdinalIgnoreCase)
            || one.Method.DeclaringType!.Name.Contains(word, StringComparison.OrdinalIgnoreCase))))
    .ToArray();
if (args is [Once, ..])
{
    Console.WriteLine(measured.Single(one => one.What.Name == args[1]).Method.Invoke(null, null));
    return 0;
}
#if DEBUG
Console.WriteLine("This is a debug build: add -c Release for figures that count.");
#endif
var width = measured.Length == 0 ? 0 : measured.Max(one => one.What.Name.Length);
Console.WriteLine($"{"What".PadRight(width)} | {"Median",9} | {"Limit",9} |");
Console.WriteLine($"{new string('-', width)} | {new string('-', 9)} | {new string('-', 9)} |");
var missed = 0;
foreach (var (method, what) in measured)
{
    var run = what.Unit == "MB" ? () => MeasureAlone(what.Name) : method.CreateDelegate<Func<double>>();
    var figures = Enumerable.Range(0, Runs).Select(_ => run()).Order().ToArray();
    var median = figures[Runs / 2];
    if (median > what.Limit) missed++;
    Console.WriteLine(
        $"{what.Name.PadRight(width)} | {median,9:0.###} | {what.Limit,9:0.###} | {what.Unit}{(median > what.Limit ? "  MISSED" : "")}");
}
return missed == 0 ? 0 : 1;

// In a process of its own, which holds nothing that others have left behind.
static double MeasureAlone(string name)
{
    using var process = Process.Start(
        new ProcessStartInfo("dotnet", [Assembly.GetExecutingAssembly().Location, Once, name]) { RedirectStandardOutput = true })!;
    var printed = process.StandardOutput.ReadToEnd();
    process.WaitForExit();
    return double.Parse(printed, CultureInfo.InvariantCulture);
}
