using System.Collections;
using System.Globalization;

namespace Streethaul.Driving;

/// <summary>Reads a location from the device, or from a map link that another program shares, and shows it as text.</summary>
public sealed class LocationManager : SceneComponent
{
    const float AccuracyMetres = 100, LinkSeconds = 10;
    const int WaitsForDevice = 20;

    /// <summary>Shows the location as "latitude,longitude".</summary>
    public Label? coordinatesInputField;

    /// <summary>
    /// Web page on which the player can find a place and share it. If it is empty, <see cref="GoogleMapsRedirect"/> does nothing.
    /// </summary>
    public string mapsAddress = "";

    IDeviceLocation? Device => Host.Service<IDeviceLocation>();

    // ---- from the device ----

    public void RequestLocationPermission()
    {
        if (Device is { IsAllowed: false } device)
        {
            Log.Info("[LocationReceiver] Requesting permission.");
            device.AskForPermission(() => StartRoutine(ReadDevice()));
            return;
        }
        if (Device is not null)
            Log.Info("[LocationReceiver] Location permissions already granted.");
        StartRoutine(ReadDevice());
    }

    IEnumerator ReadDevice()
    {
        if (Device is not { IsAllowed: true })
            Log.Info("[Location] Location not enabled on device or app does not have permission to access location");
        if (Device is not { } device)
            yield break;
        device.Start(AccuracyMetres, AccuracyMetres);
        for (var waitsLeft = WaitsForDevice; !IsSettled(device, waitsLeft); waitsLeft--)
            yield return new WaitSeconds(1);
    }

    /// <summary>Shows the location, or logs why there is none. Returns false while it makes sense to wait another second.</summary>
    bool IsSettled(IDeviceLocation device, int waitsLeft)
    {
        try
        {
            if (device.Status == DeviceLocationStatus.Initializing && waitsLeft > 0)
                return false;
            if (waitsLeft == 0)
                Log.Info("[Location] timed out");
            else if (device.Status == DeviceLocationStatus.Failed)
                Log.Error("[Location] Unable to determine device location");
            else
                ShowLocation(device);
        }
        catch (Exception)
        {
            Log.Info("[Location] An error occured during the location request.");
        }
        return true;
    }

    void ShowLocation(IDeviceLocation device)
    {
        var p = device.Last;
        Log.Info(FormattableString.Invariant(
            $"[Location] Location is: {p.Latitude} {p.Longitude} {p.Altitude} {p.HorizontalAccuracy} {p.Timestamp}"));
        ShowText(p.Latitude.ToString(CultureInfo.InvariantCulture), p.Longitude.ToString(CultureInfo.InvariantCulture));
        device.Stop();
    }

    // ---- from a link ----

    public void GoogleMapsRedirect()
    {
        if (mapsAddress != "")
            Host.Service<IBrowser>()?.Open(mapsAddress);
    }

    /// <summary>
    /// The platform calls this when text is shared with the game. It finds the method by its name and by the name of the object,
    /// which must be "LocationManager".
    /// </summary>
    public void OnLocationShare(string sharedText)
    {
        Log.Info($"[LocationReceiver] Got shared text: {sharedText}");
        StartRoutine(ReadLink(sharedText));
    }

    /// <summary>
    /// A short link redirects once, to the full address, which contains the location. The page is read only because some services don't
    /// answer a request for the headers alone.
    /// </summary>
    IEnumerator ReadLink(string text)
    {
        if (!Uri.TryCreate(text.Trim(), UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
            yield break;
        using var request = WebRequest.Get(address.AbsoluteUri);
        request.RedirectLimit = 1;
        request.Send();
        var deadline = Host.Time.Real + LinkSeconds;
        while (!request.IsDone && Host.Time.Real < deadline)
            yield return null;
        Log.Info($"[LocationReceiver] URI is {request.Address}");
        var (pattern, latitude, longitude) = LocationLink.Read(request.Address);
        if (pattern < 0)
        {
            Log.Info("[LocationReceiver] Failed.");
            yield break;
        }
        Log.Info($"[LocationReceiver] Match {pattern} success");
        Log.Info($"[LocationReceiver] Parsed latitude: {latitude}, longitude: {longitude}");
        ShowText(latitude, longitude);
    }

    void ShowText(string latitude, string longitude)
    {
        if (coordinatesInputField is not null)
            coordinatesInputField.Text = $"{latitude},{longitude}";
    }
}
