/*
 * Fills the list beside the groups with the items of the chosen entry. ShowItems takes a pooled
 * row for each item, ShowItem fills it with either progress or a description, and Go follows its
 * button. The rows in use stand in listItems until GiveItemsBack returns them to the pool, which
 * has to happen before the list is filled again or the panel goes.
 */
namespace Vela.Client;

public sealed partial class StrongerPanel // what there is to do about the chosen entry
{
    /// <summary>The group and way of the item with two buttons, and where those lead.</summary>
    static int[] Motor => TemplateUtilTools.FormatIntDot(GameConfigManager.GetStrVal("MotorGuide"));

    static FuncRecTpl? Way(int id) => TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(id.ToString(), allowNull: true);

    void ShowItems(int sid)
    {
        // Set before the rows are filled, as ShowItem builds its text keys from it.
        curSid = sid;
        GiveItemsBack();
        if (Role is not { } role)
            return;
        // Where progress is measured, what is furthest comes first.
        foreach (var item in (Guide.Alive()?.GetSubTypeItems(curFid, sid) ?? []).OrderByDescending(item => item.Recommend * (curFid == HowFar ? Growth.Of(role, item.Type) : 1)))
        {
            if (PoolManagerUtils.PopPrefab(RowPool, Child("ImgStrongerGoto")) is not { } row)
                return;
            row.transform.AttachTo(Child("Content").transform);
            // A row from the pool may have an old place among its siblings; going last each time
            // keeps the sorted order.
            row.transform.SetAsLastSibling();
            row.SetActive(true);
            listItems.Add(row);
            ShowItem(role, row.Get<UICommonBind>()!, item);
        }
    }

    void GiveItemsBack()
    {
        for (var i = listItems.Count - 1; i >= 0; i--)
            PoolManagerUtils.PushPrefab(RowPool, listItems[i]);
        // Emptied at once, so that no row goes back to the pool twice.
        listItems.Clear();
    }

    void ShowItem(CRoleObject role, UICommonBind names, PAItem item)
    {
        SceneObject Part(string name) => names.Get<SceneObject>(name)!;
        // The key is the three numbers without a separator: group 1, entry 2, type 3 give "123".
        var (key, way) = ($"{curFid}{curSid}{item.Type}", Way(item.FuncRec));
        names.Write("TxtActivityName", GetString(key, StringType.PromoteSubName));
        BindIcon(names.Get<UIImage>("ImgActivity"), item.SpriteName);
        // A reused row may still have these unfolded from its last item.
        Part("MotorBtns").SetActive(false);
        BindWay(names.Get<Button>("MapBtn"), 2);
        BindWay(names.Get<Button>("OfflineBtn"), 3);

        var isOpen = way is not null && role.IsWayOpen(way);
        Part("Stronger_01").SetActive(curFid != HowFar);
        Part("Stronger_02").SetActive(curFid == HowFar && isOpen); // nobody is behind in what isn't there yet
        if (curFid == HowFar && isOpen)
            ShowProgress(role, names, item);
        else if (curFid != HowFar)
        {
            names.Write("Message", GetString(key, StringType.PromoteSubDesc));
            var stars = Part("Stars").transform;
            for (var i = 0; i < stars.childCount; i++)
                stars.GetChild(i).sceneObject.SetActive(i >= item.Recommend - 1);
        }
        Part("Button").SetActive(isOpen);
        Part("OpenDesc").SetActive(!isOpen);
        if (!isOpen)
            names.Write("OpenDesc", way?.GetActivateFunctionTpl()?.GetCondition() ?? "");
        var group = curFid; // it may be folded by then
        BindButton(names.Get<Button>("Button"), () => Go(group, item, way, Part("MotorBtns")));
    }

    static void ShowProgress(CRoleObject role, UICommonBind names, PAItem item)
    {
        // With 150 of 200 the share is 0.75: Rate gives Middle, so text 330, and the line says
        // 75%. With 250 of 200 the slider stops at full while the line says 125%. Where nothing is
        // wanted at this level, the share stays 0 instead of dividing by zero.
        var wanted = PromotePowerData.GetPowerByLevel(role.mLevel, item.Type);
        var share = wanted == 0 ? 0 : (double)Growth.Of(role, item.Type) / wanted;
        names.Write("Level", Local((328 + Growth.Rate(share)).ToString()));
        names.Get<Slider>("Slider")!.value = (float)Math.Min(share, 1);
        names.Write("TextProgress", $"{Math.Floor(share * 100)}%");
    }

    /// <summary>
    /// The setting is read at the tap. A list too short for the field gives way 0, and without a
    /// row for that the button does nothing.
    /// </summary>
    void BindWay(Button? button, int field) => BindButton(button, () =>
    {
        if (Way(Motor.ElementAtOrDefault(field)) is { } way)
            Role?.GoToEvent(way, []);
    });

    void Go(int group, PAItem item, FuncRecTpl? way, SceneObject buttons)
    {
        if (way is null || Role is not { } role)
            return;
        if (Motor is [var hunting, var motor, ..] && hunting == group && motor == item.FuncRec)
        {
            buttons.SetActive(!buttons.activeSelf); // a tap elsewhere folds them away
            return;
        }
        if (!role.IsWayOpen(way, showTip: true))
            return;
        // Hides the guide first when the panel it leads to has a layer below the guide's own
        // UIFlag. That also forgets the place, so the next opening starts afresh.
        if (way.UIPanel.Length > 0 && UiPanelData.GetTpl(way.UIPanel) is { } panel && (int)panel.Layer < UIFlag)
            OnClickHide();
        // A way that belongs to no daily activity is followed at once; otherwise the activity's
        // own conditions have to hold too, and the player is told if they don't.
        if (DailyActivityData.GetTplByFunRec(TemplateUtilTools.IntParse(way.ID)) is not { } activity || role.CheckActivity(activity, bShowTip: true))
            role.GoToEvent(way, []);
    }
}
