using System.ComponentModel;
using System.Diagnostics;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.App;

/// <summary>
/// Opens web pages in the system's browser. The same call would also open files and start programs, so only web addresses are accepted.
/// </summary>
/// <param name="open">Passes an address to the system.</param>
sealed class SystemBrowser(Action<string> open) : IBrowser
{
    public SystemBrowser() : this(static address => Process.Start(new ProcessStartInfo(address) { UseShellExecute = true })?.Dispose())
    {
    }

    public void Open(string link)
    {
        if (WebAddress(link) is not { } address)
        {
            Log.Warning($"'{link}' is no web address, so it isn't opened.");
            return;
        }
        try
        {
            open(address);
        }
        catch (Win32Exception e)
        {
            Log.Warning($"No browser opens {address}: {e.Message}");
        }
    }

    /// <summary>The text as a web address, or null if it is none.</summary>
    public static string? WebAddress(string? link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"
            ? address.AbsoluteUri
            : null;
}
