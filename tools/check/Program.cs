using System.Reflection;
using Pawnhollow.Check;

// Checks all shipped content without a window and lists the problems: dotnet run --project tools/check
using var check = new ContentCheck();
check.CheckAll();
check.FindUnusedAssets(Assembly.Load("Pawnhollow.Desktop"));
foreach (var fault in check.Faults) Console.WriteLine(fault);
Console.WriteLine(
    $"{check.Boards} boards in {check.Maps} maps, {check.Scenes} scenes and {check.Names} names: {check.Faults.Count} faults.");
return check.Faults.Count == 0 ? 0 : 1;
