using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>
/// Other programs on the same machine, which leave the game less of the processor's cache. NEIGHBOURS=4 before ./bench starts four.
/// They run in a separate process, since garbage collection in the game's process would stop them too.
/// </summary>
sealed class Neighbours : IDisposable
{
    public const string Argument = "neighbours";
    const string Setting = "NEIGHBOURS";

    /// <summary>Numbers of 8 bytes each: 64 MB, more than one program's share of any processor cache.</summary>
    const int ArrayLength = 8 << 20;

    readonly Process process;

    Neighbours(string count)
    {
        process = Process.Start(new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, Argument, count])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        // The neighbours print a line once their arrays are filled.
        process.StandardOutput.ReadLine();
    }

    /// <summary>Returns null if NEIGHBOURS isn't set.</summary>
    public static Neighbours? Start()
    {
        if (Environment.GetEnvironmentVariable(Setting) is not { Length: > 0 } count)
            return null;
        // Processes that are started by a report must not start neighbours again.
        Environment.SetEnvironmentVariable(Setting, null);
        return new(count);
    }

    /// <summary>Runs in the neighbours' process until the process that started it ends in any manner.</summary>
    public static void Sweep(int count)
    {
        using var ready = new CountdownEvent(count);
        for (var i = 0; i < count; i++)
            new Thread(() => SweepForever(ready)) { IsBackground = true }.Start();
        ready.Wait();
        Console.WriteLine("ready");
        Console.In.ReadToEnd();
    }

    static void SweepForever(CountdownEvent ready)
    {
        var numbers = new long[ArrayLength];
        Array.Fill(numbers, 1);
        ready.Signal();
        while (true)
            for (var i = 0; i < numbers.Length; i++)
                numbers[i]++;
    }

    public void Dispose()
    {
        process.StandardInput.Close();
        process.WaitForExit();
        process.Dispose();
    }
}
