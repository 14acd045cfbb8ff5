namespace Streethaul.Driving;

/// <summary>A radio whose stations seem to go on playing while they aren't selected.</summary>
public sealed class RadioManager : SceneComponent
{
    public bool useRadioNoise = true;
    public AudioSource? radioSource, radioNoise;
    public AudioClip[] radioStations = [];

    /// <summary>-1 while the radio is off.</summary>
    public int currentStationIndex = -1;

    public void SwitchStation()
    {
        if (radioStations.Length == 0 || radioSource is null)
            return;
        if (useRadioNoise)
            radioNoise?.Play();
        if (++currentStationIndex >= radioStations.Length)
        {
            radioSource.Stop();
            currentStationIndex = -1;
            return;
        }
        radioSource.Clip = radioStations[currentStationIndex];
        radioSource.Play((float)(Host.Time.Now % radioSource.Clip.Length));
    }
}
