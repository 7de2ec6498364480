/*
 * Shows what one draw and ten draws of a category cost and how near the role's luck is to its best
 * value, and sends the draws off. DrawView does the work as a sub-panel of LuckyDrawPanel; its two
 * subclasses fix the category and the name of the luck text, and add a button of their own.
 * Opening a view makes the panel rebuild its ring of prizes, then RefreshMoney runs at once and
 * again when the followed data changes.
 */
namespace Vela.Client;

public sealed partial class LuckyDrawPanel
{
    /// <summary>How a single draw is paid.</summary>
    public enum PayType { SpecItem, Free, Gold }

    /// <summary>What draws of a category cost, and the ways to draw. Opened with the panel.</summary>
    public abstract class DrawView(LuckyDrawCategory category, string luckyNum) : SubPanelLogic
    {
        public override void OnInit()
        {
            BindButton(Child<Button>("btn_buyone"), () => Role?.LuckyDrawOne(category));
            BindButton(Child<Button>("btn_buyten"), () => Role?.LuckyDrawTen(category));
            Write("BestAt", Local("LuckyDrawBestAt", GameConfigManager.GetIntVal("LuckyDrawBestAt")));
        }

        public override void OnOpen(Args? args)
        {
            // Without the panel as the one argument, or without a role, nothing is filled in or
            // followed.
            if (args is not [LuckyDrawPanel panel] || Role is not { } role)
                return;
            panel.RefreshItemPool(category);
            Follow(RefreshMoney, role.luckyDrawRecordData, role.moneyData, role.BagChanges);
            RefreshMoney();
        }

        void RefreshMoney()
        {
            if (LuckyDrawConfigData.GetTpl(category) is not { } row || Role is not { } role)
                return;
            var (icon, price) = role.PriceOfDraw(row);
            BindIcon(Child<UIImage>("Img_capital_one"), icon);
            Show("Img_capital_one", role.PayFor(category) != PayType.Free); // a coin beside it would be a price
            Write("text_onetimecost", price);
            // Green when the role's gold reaches TenGold, red below it. The total is ten single
            // prices: with OneGold 50 it reads 500, whatever TenGold is.
            Write("text_realcost", role.moneyData.MGold >= row.TenGold ? LabelTool.GreenString(row.TenGold.ToString()) : LabelTool.RedString(row.TenGold.ToString()));
            Write("text_totalcost", (row.OneGold * 10).ToString());
            var (luck, best) = (role.luckyDrawRecordData.GetLuckyValue(category), GameConfigManager.GetIntVal("LuckyDrawBestAt"));
            Write(luckyNum, luck.ToString());
            foreach (var part in (ReadOnlySpan<string>)["LuckOf", "LuckBar", "BestAt"])
                Show(part, best > 0);
            Write("LuckOf", $"/{best}");
            // Capped at full: luck 30 of 120 gives 0.25, and 150 of 120 gives 1. The divisor is at
            // least 1, so a best of 0 can't divide by zero.
            Child<UISlider>("LuckBar").InitValue(Math.Min((float)luck / Math.Max(best, 1), 1));
        }
    }

    public sealed class ItemDrawView() : DrawView(LuckyDrawCategory.ITEM_DRAW, "CapitalLuckyDrawNumOne")
    {
        public override void OnInit()
        {
            base.OnInit();
            BindButton(Child<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["LuckyDraw"]));
        }
    }

    public sealed class RuneDrawView() : DrawView(LuckyDrawCategory.RUNE_DRAW, "CapitalLuckyDrawNumTwo")
    {
        public override void OnInit()
        {
            base.OnInit();
            BindButton(Child<Button>("Btn_showgift"), static () => UIManager.CreatePanel<PreviewAwardPanel>(true, [GameConfigManager.GetStrVal("LuckyDrawRewardID")]));
        }
    }
}
