using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>
/// Other programs on the same machine, which leave the game less of the processor's cache: NEIGHBOURS=4 before ./bench starts four.
/// They run in a process of their own, since the garbage collector would stop them as well in that of the game.
/// </summary>
sealed class Neighbours : IDisposable
{
    public const string Word = "neighbours";
    const string Setting = "NEIGHBOURS";

    /// <summary>In numbers of 8 bytes: 64 MB, more than any shared cache holds for one of them.</summary>
    const int ArrayLength = 8 << 20;

    readonly Process process;

    Neighbours(string count)
    {
        process = Process.Start(new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, Word, count])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        // They say so once their arrays are filled.
        process.StandardOutput.ReadLine();
    }

    /// <summary>None without the setting.</summary>
    public static Neighbours? Start()
    {
        if (Environment.GetEnvironmentVariable(Setting) is not { Length: > 0 } count)
            return null;
        // A report that starts processes of its own has the neighbours already.
        Environment.SetEnvironmentVariable(Setting, null);
        return new(count);
    }

    /// <summary>What their process does until the one that started it ends, however it ends.</summary>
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
