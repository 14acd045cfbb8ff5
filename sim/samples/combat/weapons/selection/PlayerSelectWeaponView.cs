namespace Streethaul.Sim.Samples;

/// <summary>A row of buttons: one for each weapon of the player, and one that puts the weapon away.</summary>
public sealed class PlayerSelectWeaponView : SceneComponent
{
    public class WeaponButtonUITemplateDictionary : AbstractSerializableDictionary<WeaponType, Template?>;

    readonly Dictionary<WeaponType, WeaponButton> weaponButtons = [];
    WeaponButton? hideWeaponButton, lastSelectedButton;

    public Template defaultWeaponButtonTemplate = null!;
    public WeaponButtonUITemplateDictionary weaponButtonTemplateData = [];

    /// <summary>Contains the buttons. It is shown and hidden as a whole.</summary>
    public Transform panel = null!;

    public event Action OnHideWeapon = static () => { };

    /// <summary>Raised with <see cref="WeaponType.Default"/> when the weapon is put away.</summary>
    public event Action<WeaponType> OnSelectWeapon = static _ => { };

    public void SwitchActivePanelState(bool isActive) => panel.Object.SetActive(isActive);

    public void InitPanel(IEnumerable<WeaponItem> weaponItems)
    {
        RemoveButtons();
        PrepareHideButton();
        foreach (var item in weaponItems)
            AddButton(item.WeaponType);
    }

    /// <summary>
    /// Marks a weapon's button as selected or not. Only one button is selected at a time, and none if the weapon has no button.
    /// </summary>
    public void TryToSelectButton(WeaponType weaponType, bool isSelected)
    {
        if (isSelected && lastSelectedButton.Exists())
            lastSelectedButton!.SwitchSelectionState(false);
        lastSelectedButton = weaponType == WeaponType.Default ? hideWeaponButton : weaponButtons.GetValueOrDefault(weaponType);
        lastSelectedButton?.SwitchSelectionState(isSelected);
    }

    void RemoveButtons()
    {
        foreach (var button in weaponButtons.Values)
        {
            button.Object.SetActive(false);
            button.Object.Destroy();
        }
        weaponButtons.Clear();
        hideWeaponButton?.Object.SetActive(false);
    }

    void PrepareHideButton()
    {
        if (hideWeaponButton is not null)
        {
            hideWeaponButton.Object.SetActive(true);
            return;
        }
        hideWeaponButton = Create(defaultWeaponButtonTemplate);
        hideWeaponButton.Initialize(() =>
        {
            OnHideWeapon();
            OnSelectWeapon(WeaponType.Default);
        });
    }

    void AddButton(WeaponType weaponType)
    {
        if (weaponButtons.ContainsKey(weaponType))
            return;
        if (weaponButtonTemplateData.GetValueOrDefault(weaponType) is not { } template)
        {
            Log.Error($"Weapon '{weaponType}' weapon view button not found");
            return;
        }
        var button = Create(template);
        button.Initialize(() => OnSelectWeapon(weaponType));
        weaponButtons.Add(weaponType, button);
    }

    WeaponButton Create(Template template)
    {
        var button = Object.Scene.Create(template, panel.Object).Get<WeaponButton>()!;
        button.SwitchSelectionState(false);
        return button;
    }
}
