/*
 * Feeds the chosen artifact: before it is unlocked the food wakes it, afterwards it raises its
 * level. RefreshUpgradePart redraws the buttons and, if asked, builds the list anew and chooses a
 * food; that choice starts the counter, which reports to OnInputNumChanged. From there Feed sends
 * one piece or the named number, and the other button sends all there is or stops. The requests
 * change nothing here by themselves: curItemID, useCount and _isFeeding are the state they are
 * made from.
 */
namespace Vela.Client;

public sealed partial class ArtifactPanel // what it eats
{
    const int FullyGrown = 5505, FlyingEffect = 34021;
    const float FlyingSeconds = 1;

    /// <summary>
    /// By the item's number, so a food that is named twice gets one cell.
    /// </summary>
    readonly Dictionary<int, NormalItem> dicNormalItems = [];
    /// <summary>The food that is chosen; 0 for none.</summary>
    int curItemID;
    SceneObject effectGo = null!;
    /// <summary>The pieces that the player has named.</summary>
    int useCount;
    /// <summary>It is fed without a pause.</summary>
    bool _isFeeding;
    /// <summary>The food in the list is for an artifact that is unlocked.</summary>
    bool _listsUnlocked;

    void InitFeeding()
    {
        effectGo = Child("34041");
        effectGo.SetActive(false);
        BindButton(Child<Button>("Btn_temper"), Feed);
        BindButton(Child<Button>("Btn_onekey"), () =>
        {
            if (_isFeeding)
                OnClickStopOneKeyBtn();
            else
                OnClickOneKeyBtn();
        });
    }

    void RefreshUpgradePart(bool isListNew)
    {
        if (Chosen is not { } weapon)
            return;
        NameButtons();
        Write("Tex_UnLockTitle1", Local(IsUnlocked ? "454" : "453"));
        Write("Tex_UnLockTitle2", Local(IsUnlocked ? "456" : "455"));
        // Row is read only when the artifact is unlocked; a locked one is never fully grown.
        var isGrown = IsUnlocked && Row!.Level >= weapon.MaxLevel;
        // Being fully grown is told before the lack of food. One piece of any fitting food is
        // enough for null, even if another is chosen.
        foreach (var name in (ReadOnlySpan<string>)["Btn_onekey", "Btn_temper"])
            Child<Button>(name).ShowReady(isGrown ? Local("FullyGrown") : weapon.Food(IsUnlocked).Any(static food => Role!.GetItemCountByItemId(food.Item) > 0) ? null : Local("NoFood"));
        Show("Count", !isGrown);
        ShowCount();
        // After ShowCount, as a new list chooses its own food and starts the counter again.
        if (isListNew)
            RefreshNormalItems(weapon);
        RefreshRedPointState();
    }

    void NameButtons()
    {
        Write("Txt_OneKey", Local((IsUnlocked, _isFeeding) switch { (true, false) => "459", (true, true) => "523", (false, false) => "457", _ => "522" }));
        Write("Txt_Func", Local(IsUnlocked ? "460" : "458"));
    }

    // The list of food

    /// <summary>Of what the role has, the last is chosen: it is worth most.</summary>
    void RefreshNormalItems(GodWeaponConfigTpl weapon)
    {
        ClearNormalItems();
        // Food differs before and after the unlocking, so this keeps which of the two lists is
        // shown.
        _listsUnlocked = IsUnlocked;
        ItemInfo? best = null;
        foreach (var (item, _) in weapon.Food(IsUnlocked))
        {
            // The "is var" part always holds and only names the number. Food without info, or
            // already in the list, is passed over.
            if (UtilsItem.GetItemInfo(item, 0) is not { } info || int.Parse(item) is var id && dicNormalItems.ContainsKey(id))
                continue;
            var count = Role!.GetItemCountByItemId(item);
            // The first food is taken in any case, then each one the role has takes its place.
            // With 0, 5, 2 and 0 pieces the third is chosen; with none at all, the first.
            if (best is null || count > 0)
                best = info;
            if (UIManager.CreateNormalItem(info, count, () => OnClickNormalItem(id, info)) is not { } cell)
                continue;
            cell.SetItemNumOrLv(count, -1, bForce: true);
            cell.transform.AttachTo(Child("ItemParent").transform);
            dicNormalItems[id] = cell;
        }
        // The choice below must find another number here, or it would count as a second tap and
        // open the tip.
        curItemID = 0;
        if (best is not null)
            OnClickNormalItem(int.Parse(best.strID), best);
    }

    void ClearNormalItems()
    {
        // Both marks may hang on a cell. They go back to the list's parent before the cells are
        // recycled, or they would leave with them.
        foreach (var mark in (ReadOnlySpan<SceneObject>)[Child("Selected"), effectGo])
            mark.transform.AttachTo(Child("ItemParent").transform);
        effectGo.SetActive(false);
        Show("Selected", false);
        foreach (var cell in dicNormalItems.Values)
            UIManager.RecycleNormalItem(cell);
        dicNormalItems.Clear();
        curItemID = 0;
    }

    void ShowFood()
    {
        // Only the numbers change and the cells stay, so the player's choice is kept.
        foreach (var (id, cell) in dicNormalItems)
            cell.SetItemNumOrLv(Role!.GetItemCountByItemId(id.ToString()), -1, bForce: true);
        RefreshUpgradePart(isListNew: false);
    }

    /// <summary>A second tap tells what it is.</summary>
    void OnClickNormalItem(int id, ItemInfo info)
    {
        if (id == curItemID)
        {
            Instance.Get<ShowTip>()!.ShowItemTip(info, ShowTip.OpenType.None);
            return;
        }
        curItemID = id;
        if (dicNormalItems.TryGetValue(id, out var cell))
        {
            Child("Selected").transform.AttachTo(cell.transform);
            // The first sibling is drawn first, so the mark lies behind the rest of the cell.
            Child("Selected").transform.SetAsFirstSibling();
            Show("Selected", true);
        }
        Write("Txt_ItemName", LabelTool.Quality(GetString(id, StringType.ItemName), info.iColorLevel));
        Child<HowMany>("Count").Begin(1, Left, 1, OnInputNumChanged);
    }

    /// <summary>The pieces of the chosen food.</summary>
    int Left => Role?.GetItemCountByItemId(curItemID.ToString()) ?? 0;

    void ShowCount()
    {
        // Follows what is left after a feeding, without starting the counter anew as a tap does.
        if (curItemID != 0)
            Child<HowMany>("Count").SetRange(1, Left);
    }

    // Feeding

    /// <summary>One piece, or as many as the player has named.</summary>
    void Feed()
    {
        // If several pieces are named but not allowed, nothing is fed: the second condition keeps
        // it from falling back to a single piece.
        if (useCount > 1 && MayFeedOn())
            OnFinalExchange();
        else if (useCount <= 1)
            OnClickTemperBtn();
    }

    void OnClickTemperBtn()
    {
        // HaveEnoughItem is asked last, as it may lead the player elsewhere and needs a chosen
        // food.
        if (Chosen is not { } weapon || curItemID == 0 || !Role!.HaveEnoughItem(curItemID.ToString(), 1, jumpTo: true))
            return;
        // Only an unlocked artifact can be full; a locked one passes and is fed to wake it.
        if (Row is { IsUnlocked: true } row && row.Level >= weapon.MaxLevel)
        {
            SystemText.ShowNoneSystemText(FullyGrown, null);
            return;
        }
        if (dicNormalItems.GetValueOrDefault(curItemID).Alive() is { } cell)
        {
            effectGo.transform.AttachTo(cell.transform);
            // Off and on again, so that the effect starts over with each piece.
            effectGo.SetActive(false);
            effectGo.SetActive(true);
            CreatExpEffect(cell.transform);
        }
        MessageHandler.OnLogicWeaponForge(weapon.ID, curItemID);
    }

    /// <summary>Its worth flies from the food to the bar.</summary>
    void CreatExpEffect(Transform food)
    {
        // Nothing flies while the artifact is still locked.
        if (!IsUnlocked)
            return;
        var effects = Instance.Get<DEffectControl>()!;
        effects.CreateUIEffect(FlyingEffect, 1, food.position, UIFlag + 1, effect =>
            Tween.To(effect.transform, static t => t.position, static (t, place) => t.position = place, _bar.Bar.transform.position, FlyingSeconds)
                .OnEnd(() => effects.DestroyEffect(FlyingEffect, effect)));
    }

    void OnClickOneKeyBtn()
    {
        if (!MayFeedOn() || !Role!.HaveEnoughItem(curItemID.ToString(), 1, jumpTo: true))
            return;
        // Sends the whole stock of the chosen food, whatever number the player has named;
        // OnFinalExchange is the one that keeps to useCount.
        MessageHandler.OnLogicWeaponOneKeyForge(Chosen!.ID, curItemID, Role.GetItemCountByItemId(curItemID.ToString()));
    }

    /// <summary>Young roles feed piece by piece, unless they are VIPs.</summary>
    bool MayFeedOn()
    {
        // True thus also means that there is a role, an artifact and a food, which
        // OnClickOneKeyBtn relies on. Either the VIP right or the level is enough; whoever has
        // neither is offered the VIP panel.
        if (Role is not { } role || Chosen is null || curItemID == 0)
            return false;
        if (role.CheckVipLevel(VipRightType.vip_right_god_weapon, linkTo: false, bShowTip: false) || role.mLevel >= GameConfigManager.GetIntVal("GodWeaponOneKeyLevel"))
            return true;
        SystemPrompt.ShowMsgBox(Local("47"), Local("598"), PromptType.Style.CANCEL_OK, static _ => UIManager.CreatePanel<VipPanel>(true), sureText: Local(Fine));
        return false;
    }

    // So many pieces and no more

    /// <summary>Tells what so many pieces add: of what wakes it in percent, later of what the next level takes.</summary>
    public void OnInputNumChanged(int count)
    {
        useCount = count;
        // Without an artifact, or with a food it doesn't eat, the worth is 0.
        var worth = Chosen?.Food(IsUnlocked).FirstOrDefault(food => food.Item == curItemID.ToString()).Worth * count ?? 0;
        // A worth of 5 with 30 pieces makes 150; if waking takes 1000, that reads +15%. More than
        // is needed still reads 100%.
        Write("Adds", IsUnlocked ? $"+{worth}" : $"+{Math.Min(worth * 100 / unLockProgress, 100)}%");
    }

    /// <summary>Feeds as many as were named. False when nothing is chosen.</summary>
    public bool OnFinalExchange()
    {
        if (Role is not { } role || Chosen is not { } weapon || curItemID == 0)
            return false;
        if (role.HaveEnoughItem(curItemID.ToString(), useCount, jumpTo: true))
            MessageHandler.OnLogicWeaponOneKeyForge(weapon.ID, curItemID, useCount);
        // True tells that something was chosen, not that a request went out: with too few pieces
        // none does.
        return true;
    }

    void OnClickStopOneKeyBtn()
    {
        if (Chosen is { } weapon)
            MessageHandler.OnLogicStopWeaponOneKeyForge(weapon.ID);
    }

    /// <summary>Whoever turns to something else doesn't want it to eat on.</summary>
    void StopFeeding()
    {
        // Must run while Chosen is still the artifact that eats, as the request names it. The flag
        // falls at once, without waiting for an answer.
        OnClickStopOneKeyBtn();
        _isFeeding = false;
    }

    void OnForgeStateChange(bool isFeeding)
    {
        // Kept even when nothing is chosen, so the buttons get the right names at the next
        // refresh.
        _isFeeding = isFeeding;
        if (Chosen is not null)
            NameButtons();
    }
}
