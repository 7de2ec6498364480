/*
 * Two kinds of rows for sending pets on journeys, one for a destination and one for a pet, each
 * filled from a parameter object. A click hands the row itself to the parameter's onClick, so the
 * opener decides what is chosen and reads the details from data. The destination row also listens
 * to the role's journeys and redraws its mark, while the pet row changes only when it is opened or
 * refreshed with a new parameter.
 */
namespace Vela.Client;

public sealed class TravelMapParam
{
    public int mapID;
    public string mapName = "";
    public Action<TravelMapItem>? onClick;
}

/// <summary>A row of the list of journeys, opened with a <see cref="TravelMapParam"/>.</summary>
public sealed class TravelMapItem : ChoiceItem
{
    Button btn_item = null!;
    Text txt_Title = null!;
    SceneObject mark_State = null!;
    /// <summary>
    /// Null without a role, and then the mark stays hidden.
    /// </summary>
    PetTravelRecordData? _journeys; // whose changes it follows

    public TravelMapParam data { get; private set; } = new();

    public override void OnInit()
    {
        base.OnInit();
        (btn_item, txt_Title) = (Child<Button>("btn_item"), Child<Text>("txt_Title"));
        mark_State = Child("mark_State");
        // The lambda reads data at the time of the click, so a row opened again calls the newest
        // onClick.
        BindButton(btn_item, () => data.onClick?.Invoke(this), ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        // Without a parameter the row keeps its old content and adds no listener.
        if (args is not [TravelMapParam given, ..])
            return;
        data = given;
        _journeys = Role?.petTravelRecordData;
        Listeners.Add(_journeys?.PetTravelChangedCallBack, RefreshMap);
        txt_Title.text = data.mapName;
        BindRawImage(Child<UIRawImage>("Picture"), PetTravelPanel.Landscape(data.mapID), bSetNativeSize: false);
        // The callback reports only later changes, so the present state is drawn once here, after
        // data and _journeys are set.
        RefreshMap(null);
        IsSelect = false;
    }

    /// <summary>It tells whether somebody is on that journey.</summary>
    public void RefreshMap(Args? args) => mark_State.SetActive(_journeys?.HasKey(data.mapID) == true);
}

public sealed class TravelPetParam
{
    /// <summary>
    /// The row draws neither the index, petID, petModelID nor petTravelTime; they travel along for
    /// onClick.
    /// </summary>
    public int petIndex;
    public string petID = "", petName = "", petIcon = "";
    public int battleAbility, petCharacter, petModelID, petTravelTime;
    /// <summary>Why it can't go now; empty for one that can.</summary>
    public string busy = "";
    public Action<TravelPetItem>? onClick;
}

/// <summary>A pet to choose for a journey, opened with a <see cref="TravelPetParam"/>.</summary>
public sealed class TravelPetItem : ChoiceItem
{
    Button btn_item = null!;
    UIImage img_Icon = null!;
    Text txt_petName = null!, txt_BattleAbility = null!, txt_petCharacter = null!, txt_Busy = null!;

    public TravelPetParam data { get; private set; } = new();

    public override void OnInit()
    {
        base.OnInit();
        (btn_item, img_Icon, txt_petName) = (Child<Button>("btn_item"), Child<UIImage>("img_Icon"), Child<Text>("txt_petName"));
        (txt_BattleAbility, txt_petCharacter, txt_Busy) = (Child<Text>("txt_BattleAbility"), Child<Text>("txt_petCharacter"), Child<Text>("txt_Busy"));
        // A busy pet's click is passed on as well; the row only shows the reason.
        BindButton(btn_item, () => data.onClick?.Invoke(this), ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        OnRefresh(args);
        IsSelect = false;
    }

    /// <summary>
    /// Redraws with new values but leaves IsSelect alone, so a chosen pet stays chosen; only OnOpen
    /// clears it.
    /// </summary>
    public override void OnRefresh(Args? args)
    {
        if (args is not [TravelPetParam given, ..])
            return;
        data = given;
        BindIcon(img_Icon, data.petIcon);
        (txt_petName.text, txt_BattleAbility.text, txt_Busy.text) = (data.petName, data.battleAbility.ToString(), data.busy);
        txt_petCharacter.text = GetString(data.petCharacter, StringType.PetCharacter);
    }
}
