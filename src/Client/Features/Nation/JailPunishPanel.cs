/*
 * Shows the role's punishments as rows taken from a pool and sends the role walking to the warden
 * on request. The rows follow the role's punishment record: each change gives all rows back and
 * builds them anew, with itemList as the account of what is out of the pool. The part of
 * PlayerMainPanel below turns the role's release time into a countdown, shown only in the jail
 * scene.
 */
namespace Vela.Client;

/// <summary>For what the role is in jail and for how long, and the way to the warden.</summary>
public sealed class JailPunishPanel : PanelLogic
{
    const string RowPool = PoolManagerUtils.PoolKey.Prefab_PunishItem;
    const int Minute = 60;

    readonly List<SceneObject> itemList = [];
    Button closeBtn = null!, outJailBtn = null!;
    SceneObject itemContainer = null!, itemPrefab = null!;

    public override void OnInit()
    {
        base.OnInit();
        (closeBtn, outJailBtn) = (GetButton("closeBtn")!, GetButton("OutJailBtn")!);
        (itemContainer, itemPrefab) = (sceneObject.FindRecursively("itemContainer")!, sceneObject.FindRecursively("PunishInfoItem")!);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        BindButton(closeBtn, HideSelf);
        BindButton(outJailBtn, () =>
        {
            var warden = UtilTools.ParseVector3(GameConfigManager.GetStrVal("WardenPos"));
            Role?.AutoMove(GameSceneManager.sceneID.ToString(), warden.X, warden.Y, warden.Z, 2, null, 1.5f, CRoleObject.AutoMoveMode.PLANE);
            HideSelf();
        });
        // Later changes of the record redraw the rows; the call after it draws what is there
        // already, without waiting for a change.
        Follow(ShowItemList, Role?.jailPunishRecrod);
        ShowItemList();
    }

    protected override void OnLeave() => RecycleItemList();

    void ShowItemList()
    {
        // The old rows go back before the role is looked at, so without a role the list ends up
        // empty.
        RecycleItemList();
        if (Role is not { } role)
            return;
        foreach (var punishment in role.jailPunishRecrod.GetData().Values)
        {
            // If no row can be had the listing stops there; rows made so far stay and are in
            // itemList.
            if (AssetManager.Spawn(RowPool, itemPrefab) is not { } row)
                return;
            // Noted before it is filled, so RecycleItemList can give it back even if a later step
            // fails.
            itemList.Add(row);
            row.transform.AttachTo(itemContainer.transform);
            row.SetActive(true);
            // Whole minutes, rounded down: 150 seconds show as 2, and 59 as 0.
            var minutes = punishment.addTime / Minute;
            // A kind without words of its own gets the prefab's text. It is written each time
            // because a row from the pool may still carry the text of its last use.
            row.FindChild<Text>("Text")!.text = (JailPunishType)punishment.type switch
            {
                JailPunishType.JPT_CRIME_STATE => Local("JailReason_01", role.criminalValue, minutes),
                JailPunishType.JPT_OFFER_REWARD => Local("JailReason_03", punishment.name, minutes),
                _ => itemPrefab.FindChild<Text>("Text")!.text,
            };
        }
    }

    void RecycleItemList()
    {
        foreach (var row in itemList)
            AssetManager.Despawn(row);
        // Emptied at once, since both a redraw and leaving the panel recycle, and no row may be
        // given back twice.
        itemList.Clear();
    }
}

public partial class PlayerMainPanel // in jail
{
    /// <summary>
    /// Whether the last call of ShowJailTime put up the countdown. Only then does it hide it, so
    /// calls outside jail leave the display alone.
    /// </summary>
    bool _showsJailTime;

    void OnJailTimeChanged(IGameSceneObject? role)
    {
        // Stays 0 when there is no role, which ShowJailTime takes as no time left.
        var until = 0;
        role?.QueryPropInt("InJailTime", ref until);
        ShowJailTime(until);
    }

    /// <summary>How long the role still sits there stands beside the map.</summary>
    void ShowJailTime(int until)
    {
        // The end is a point in time on the same clock as GetSconds, in seconds: an end at 1000
        // and a clock at 940 leave 60. Outside the jail scene it counts as 0 whatever the property
        // says.
        var left = GameSceneManager.bInJailScene() ? until - UtilTools.GetSconds() : 0;
        if (left > 0)
            ShowTimeDownPart(left);
        else if (_showsJailTime)
            HideTimeDown();
        _showsJailTime = left > 0;
    }
}
