/*
 * Runs the bag page of the beast panel, a grid of unworn gear narrowed by slot, star and colour.
 * ShowBag resets both dropdowns and starts listening to the bag; HideBag clears the grid and
 * stops. Changes of a filter, of the chosen beast or of the bag lead to ShowBeastBag, which draws
 * only while _isBagShown is set.
 */
namespace Vela.Client;

public partial class BeastPanel // gear that nobody wears
{
    const int FirstColor = 2, LastColor = 6, MostStars = 3;
    const int PoolBossPage = 6;

    UICommonBind root_Bag = null!;
    LoopList scroll_Bag = null!;
    UIDropdown dropdown_Color = null!, dropdown_Star = null!;
    List<PackDataViewBeastBoxItem> beastBagItems = [];
    /// <summary>0 for all.</summary>
    int curSlot, dropSelectedStar, dropSelectedColor;
    bool _isBagShown;

    void InitBag()
    {
        root_Bag = Child<UICommonBind>("root_Bag");
        (scroll_Bag, dropdown_Color, dropdown_Star) = (root_Bag.Get<LoopList>("scroll_Bag")!, root_Bag.Get<UIDropdown>("dropdown_Color")!, root_Bag.Get<UIDropdown>("dropdown_Star")!);
        dropdown_Color.AddOptions([Local("BeastAnyColor"), .. Enumerable.Range(1, LastColor - FirstColor + 1).Reverse().Select(static number => Local($"ColorDrop1{number}"))]);
        dropdown_Star.AddOptions([Local("BeastAnyStar"), .. Enumerable.Range(1, MostStars).Select(static number => Local($"StarDrop{number}"))]);
        dropdown_Color.onValueChanged.Add(option =>
        {
            // Option 0 is any colour, option 1 is level 2 and option 5 is level 6.
            dropSelectedColor = option == 0 ? 0 : option - 1 + FirstColor;
            ShowBeastBag();
        });
        dropdown_Star.onValueChanged.Add(option =>
        {
            // Needs no shift: option 0 is any, and the others equal their number of stars.
            dropSelectedStar = option;
            ShowBeastBag();
        });
        BindButton(root_Bag.Get<Button>("btn_All"), () =>
        {
            curSlot = 0;
            ShowBeastBag();
        });
        BindEntry(root_Bag.Get<Button>("btn_AddEquip"), "ChallengePanel", PoolBossPage);
    }

    void ShowBag()
    {
        _isBagShown = false; // one drawing for all that changes here
        (dropdown_Color.value, dropdown_Star.value) = (0, 0);
        _isBagShown = true;
        root_Bag.sceneObject.SetActive(true);
        Box.RegistBeastBoxUpdateCallback(OnBeastBoxUpdate);
        ShowBeastBag();
    }

    void HideBag()
    {
        _isBagShown = false;
        LoopScrollManager.Clear(scroll_Bag);
        root_Bag.sceneObject.SetActive(false);
        Box.UnRegistBeastBoxUpdateCallback(OnBeastBoxUpdate);
    }

    void ShowBeastBag()
    {
        // Resetting the dropdowns, or choosing a beast on the properties page, can lead here while
        // there is nothing to draw.
        if (!_isBagShown)
            return;
        beastBagItems = Box.GetBeastBoxItems(curSlot, dropSelectedStar, dropSelectedColor);
        // With a slot chosen, what the beast would wear comes first, and within both groups the
        // stronger before the weaker. Without one the order of the bag's places stays.
        if (curSlot != 0)
            beastBagItems = [.. beastBagItems.OrderByDescending(IsFineEnough).ThenByDescending(static entry => entry.BattleAbility)];
        root_Bag.Write("txt_Hint", curSlot == 0 ? Local("BeastGearFrom") : Local("BeastGearFor", GetString(curSlot, StringType.BeastPos)));
        root_Bag.Show("btn_All", curSlot != 0);
        root_Bag.Show("txt_Empty", beastBagItems.Count == 0);
        // Empty places get cells too: capacity 50 with 12 entries makes 50 cells, 38 of them
        // empty. Should there be more entries than capacity, their count decides.
        scroll_Bag.Show([.. Enumerable.Range(0, Math.Max(Box.mCapactity, beastBagItems.Count))], (NormalItem cell, int index) =>
        {
            if (beastBagItems.ElementAtOrDefault(index) is { } entry)
            {
                BagCells.ShowPiece(cell, index, entry);
                cell.ShowGray(!IsFineEnough(entry));
            }
            else
                cell.Open();
        }, of: (curSlot, dropSelectedStar, dropSelectedColor));
    }

    /// <summary>Whether the chosen beast would wear it.</summary>
    bool IsFineEnough(PackDataViewBeastBoxItem entry) =>
        Chosen is not { } beast || entry.Piece is not { } piece || piece.iColorLevel >= BeastBoxConfigData.GetColor(beast.ID, piece.slotType);

    void OnBeastBoxUpdate(UpdataType type, string index) => DrawSoon(ShowBeastBag);
}
