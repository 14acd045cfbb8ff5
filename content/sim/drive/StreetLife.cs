namespace Streethaul.Content;

/// <summary>
/// Whether cars and people are on the streets of a drive: a service of the host. A test that asks how a job or the truck works switches
/// them off, because what traffic does to a job is another question.
/// </summary>
public sealed class StreetLife
{
    public bool IsOn = true;

    public static StreetLife Of(Host host) => host.ServiceOrNew<StreetLife>();
}
