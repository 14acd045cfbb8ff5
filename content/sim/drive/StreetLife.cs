namespace Streethaul.Content;

/// <summary>
/// Tells whether cars and pedestrians exist in a drive. It is a service of the host. Tests of jobs and of the truck switch them off,
/// because traffic would change their results.
/// </summary>
public sealed class StreetLife
{
    public bool IsOn = true;

    public static StreetLife Of(Host host) => host.ServiceOrNew<StreetLife>();
}
